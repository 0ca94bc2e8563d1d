import { router } from "expo-router";

import { CameraGate } from "@/components/wellness/camera-gate";
import { ManualBarcodeForm } from "@/components/wellness/manual-barcode-form";
import { ScanView } from "@/components/wellness/scan-view";
import { ScanWithoutCamera } from "@/components/wellness/scan-without-camera";
import { useCameraAccess } from "@/wellness/camera-access";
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
