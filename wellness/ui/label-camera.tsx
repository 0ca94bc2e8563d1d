import { useIsFocused } from "expo-router";
import { useRef, useState } from "react";
import { Image, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { labelCameraOn } from "../camera-on";
import { LABEL_TARGET_SIDE } from "../label-shot";
import { pickPictureSize } from "../picture-size";
import type { LabelStage } from "../use-label-shot";
import { CameraFailure } from "./camera-failure";

import { type CameraHandle, CameraPreview } from "@/platform/camera";
import { SystemBars } from "@/platform/system-bars";
import { Button } from "@/shell/ui/button";
import { InlineError } from "@/shell/ui/inline-error";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { darkTheme, fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { useAppInFront } from "@/shell/use-app-in-front";

type Props = {
  stage: Exclude<LabelStage, { kind: "answer" }>;
  shooting: boolean;
  onShoot: (takePicture: (quality: number) => Promise<string>) => void;
  onBack: () => void;
};

/** The camera's picture to aim by; while the photo is being read, the photo. */
export function LabelCamera({ stage, shooting, onShoot, onBack }: Props) {
  const { colors } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const focused = useIsFocused();
  const appActive = useAppInFront();
  const camera = useRef<CameraHandle>(null);
  const [pictureSize, setPictureSize] = useState<string | null>(null);
  const [cameraRun, setCameraRun] = useState(0);
  const [failedRun, setFailedRun] = useState<number | null>(null);

  const isReading = stage.kind === "reading";
  const cameraOn = labelCameraOn({ focused, appActive, stage: stage.kind });
  const cameraFailed = cameraOn && failedRun === cameraRun;
  const begin = () => {
    setFailedRun(null);
    camera.current?.pictureSizes().then(
      (sizes) => setPictureSize(pickPictureSize(sizes, LABEL_TARGET_SIDE)),
      () => undefined,
    );
  };
  const takePicture = async (quality: number) => (await camera.current?.takePicture({ quality })) ?? "";
  return (
    <View style={[styles.fill, styles.page]}>
      <SystemBars scheme="dark" />
      {cameraOn ? (
        <CameraPreview
          key={cameraRun}
          ref={camera}
          pictureSize={pictureSize}
          onReady={begin}
          onFailure={() => setFailedRun(cameraRun)}
          style={StyleSheet.absoluteFill}
        />
      ) : null}
      {isReading ? (
        <Image aria-hidden alt="" source={{ uri: stage.imageDataUrl }} style={StyleSheet.absoluteFill} />
      ) : null}
      <View style={[styles.hint, { marginTop: top + 12, backgroundColor: colors.bg1 }]}>
        <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
          Снимите состав
        </Text>
        <Text style={[styles.text, { color: colors.text1 }]}>
          В кадр должно попасть слово «Состав» и весь список под ним. Вся упаковка не нужна — подойдите ближе.
        </Text>
      </View>
      {cameraFailed ? (
        <CameraFailure onRetry={() => setCameraRun(cameraRun + 1)} />
      ) : (
        <View style={styles.fill} />
      )}
      <View style={[styles.sheet, { paddingBottom: bottom + 16, backgroundColor: colors.bg1 }]}>
        {stage.kind === "aim" && stage.message ? <InlineError message={stage.message} /> : null}
        <PrimaryButton
          label={isReading ? "Читаем состав…" : shooting ? "Снимаем…" : "Снять состав"}
          busy={shooting}
          spins={false}
          disabled={cameraFailed}
          onPress={() => onShoot(takePicture)}
        />
        <Button label="Назад" onPress={onBack} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  // Dark like the camera's picture that is to come, under light signs in the status bar.
  page: { backgroundColor: darkTheme.colors.bg0 },
  hint: { gap: 4, marginHorizontal: 12, padding: 16, borderRadius: radius.md },
  title: { fontFamily: fonts.bodyBold, fontSize: 17, lineHeight: 24 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  sheet: {
    gap: 12,
    paddingHorizontal: 16,
    paddingTop: 16,
    borderTopLeftRadius: radius.md,
    borderTopRightRadius: radius.md,
  },
});
