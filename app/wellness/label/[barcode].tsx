import { useLocalSearchParams } from "expo-router";

import { useCameraAccess } from "@/wellness/camera-access";
import { CameraGate } from "@/wellness/ui/camera-gate";
import { LabelAnswer } from "@/wellness/ui/label-answer";
import { LabelCamera } from "@/wellness/ui/label-camera";
import { SectionPage } from "@/wellness/ui/section-page";
import { useLabelShot } from "@/wellness/use-label-shot";
import { useBackInSection } from "@/wellness/way-back";

export default function WellnessLabelScreen() {
  const { barcode = "" } = useLocalSearchParams<{ barcode?: string }>();
  return <LabelPhoto key={barcode} barcode={barcode} />;
}

function LabelPhoto({ barcode }: { barcode: string }) {
  const { access, request } = useCameraAccess();
  const { stage, shooting, shoot, aimAgain } = useLabelShot();
  const goBack = useBackInSection();
  if (stage.kind === "answer") {
    return <LabelAnswer barcode={barcode} answer={stage.answer} onRetake={aimAgain} />;
  }
  if (access !== "granted") {
    return (
      <SectionPage title="Снимок состава">
        <CameraGate access={access} purpose="label" onRequest={request} />
      </SectionPage>
    );
  }
  return <LabelCamera stage={stage} shooting={shooting} onShoot={shoot} onBack={goBack} />;
}
