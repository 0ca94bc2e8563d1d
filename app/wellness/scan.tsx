import { router } from "expo-router";

import { useCameraAccess } from "@/wellness/camera-access";
import { CameraGate } from "@/wellness/ui/camera-gate";
import { ManualBarcodeForm } from "@/wellness/ui/manual-barcode-form";
import { ScanView } from "@/wellness/ui/scan-view";
import { ScanWithoutCamera } from "@/wellness/ui/scan-without-camera";
import { useScanner } from "@/wellness/use-scanner";

const openHistory = () => router.push("/wellness/history");

export default function WellnessScanScreen() {
  const { access, request } = useCameraAccess();
  const { aim, lookup, hints, showManual, askManual, onReading, onTyped } = useScanner((barcode, kind) =>
    router.push({ pathname: "/wellness/result/[barcode]", params: { barcode, kind } }),
  );
  if (access !== "granted") {
    return (
      <ScanWithoutCamera onHistory={openHistory}>
        <CameraGate access={access} onRequest={request}>
          <ManualBarcodeForm busy={lookup !== "idle"} onSubmit={onTyped} />
        </CameraGate>
      </ScanWithoutCamera>
    );
  }
  return (
    <ScanView
      aim={aim}
      lookup={lookup}
      hints={hints}
      showManual={showManual}
      onAskManual={askManual}
      onReading={onReading}
      onTyped={onTyped}
      onHistory={openHistory}
    />
  );
}
