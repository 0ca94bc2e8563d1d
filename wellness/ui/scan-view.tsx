/*
 * Lays the scanner's controls and a bottom sheet over the camera picture. The aim, the lookup, the
 * hints and the wish for manual entry come from the parent, and readings and typed codes go back
 * to it; torch, zoom, typing and camera failures are kept here. The camera is mounted only while
 * focus, app state and lookup allow it. When it fails, the aiming frame gives way to a retry and
 * the manual form opens without being asked for.
 */
import { useIsFocused } from "expo-router";
import { useState } from "react";
import { ScrollView, StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { type AimState, type Lookup, torchCopy, zoomCopy } from "../aim-state";
import { scannerCameraOn } from "../camera-on";
import { useBackInSection } from "../way-back";
import { AimFrame } from "./aim-frame";
import { CameraFailure } from "./camera-failure";
import { ManualBarcodeForm } from "./manual-barcode-form";
import { OverlayButton } from "./overlay-button";
import { ScanHelp } from "./scan-help";

import { type BarcodeReading, CameraPreview } from "@/platform/camera";
import { SystemBars } from "@/platform/system-bars";
import { Button } from "@/shell/ui/button";
import { ChatKeyboardAvoidingView } from "@/shell/ui/keyboard";
import { radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { useAppInFront } from "@/shell/use-app-in-front";

/**
 * The state holds an index into this list, not the zoom itself. Presses go 0, 1, 2 and back to 0,
 * since (2 + 1) % 3 is 0. The first entry must stay the unzoomed one, because the button counts as
 * active for any index above 0.
 */
const ZOOM_STEPS = [0, 0.25, 0.5];
const BACK = { label: "Назад", accessibilityLabel: "Назад, к разделу «Здоровье»" };

type Props = {
  aim: AimState;
  lookup: Lookup;
  hints: readonly string[];
  showManual: boolean;
  onAskManual: () => void;
  onReading: (reading: BarcodeReading) => void;
  onTyped: (barcode: string) => void;
  onHistory: () => void;
};

/** The camera's picture with the frame to aim by, and below it the ways to go on without it. */
export function ScanView({
  aim,
  lookup,
  hints,
  showManual,
  onAskManual,
  onReading,
  onTyped,
  onHistory,
}: Props) {
  const { colors } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const goBack = useBackInSection();
  const focused = useIsFocused();
  const appActive = useAppInFront();
  const [torch, setTorch] = useState(false);
  const [zoomStep, setZoomStep] = useState(0);
  // Set by the manual form's focus reports. While it is true the help is hidden, which leaves more
  // of the sheet to the field; the form reports false on unmount so that the help can't stay
  // hidden after it.
  const [typing, setTyping] = useState(false);
  // Serves as the preview's key. Raising it makes React discard the old preview and mount a new
  // one, which is how a retry restarts the camera.
  const [cameraRun, setCameraRun] = useState(0);
  // Holds the number of the run that failed, not a plain flag. If run 0 fails, this is 0; a retry
  // makes the run 1, the two no longer match, and the aiming frame is back without a separate
  // reset. A ready camera clears it as well.
  const [failedRun, setFailedRun] = useState<number | null>(null);

  const cameraOn = scannerCameraOn({ focused, appActive, lookup });
  // While the camera is off on purpose, an earlier failure isn't shown.
  const cameraFailed = cameraOn && failedRun === cameraRun;
  return (
    <View style={[styles.fill, { backgroundColor: colors.bg0 }]}>
      {cameraOn ? (
        <>
          <SystemBars scheme="dark" />
          <CameraPreview
            key={cameraRun}
            torch={torch}
            zoom={ZOOM_STEPS[zoomStep]}
            onReady={() => setFailedRun(null)}
            onFailure={() => setFailedRun(cameraRun)}
            onBarcode={onReading}
            style={StyleSheet.absoluteFill}
          />
        </>
      ) : null}
      <ChatKeyboardAvoidingView style={[styles.overlay, { paddingTop: top + 12 }]}>
        <View style={styles.bar}>
          <OverlayButton copy={BACK} onPress={goBack} />
          <View style={styles.controls}>
            <OverlayButton
              copy={zoomCopy(zoomStep, ZOOM_STEPS.length)}
              active={zoomStep > 0}
              onPress={() => setZoomStep((zoomStep + 1) % ZOOM_STEPS.length)}
            />
            <OverlayButton copy={torchCopy(torch)} active={torch} onPress={() => setTorch(!torch)} />
          </View>
        </View>
        {cameraFailed ? (
          <CameraFailure
            advice="Или наберите цифры под полосками."
            onRetry={() => setCameraRun(cameraRun + 1)}
          />
        ) : (
          <AimFrame state={aim} />
        )}
        <ScrollView
          keyboardShouldPersistTaps="handled"
          style={[styles.sheet, { backgroundColor: colors.bg1 }]}
          contentContainerStyle={[styles.sheetContent, { paddingBottom: bottom + 16 }]}
        >
          {hints.length > 0 && !typing && !cameraFailed ? <ScanHelp hints={hints} /> : null}
          {showManual || cameraFailed ? (
            <ManualBarcodeForm busy={lookup !== "idle"} onSubmit={onTyped} onFocusChange={setTyping} />
          ) : (
            <Button label="Ввести код вручную" onPress={onAskManual} />
          )}
          <Button label="Последние проверки" onPress={onHistory} />
        </ScrollView>
      </ChatKeyboardAvoidingView>
    </View>
  );
}

/**
 * With box-none the overlay itself takes no touches, but its children do. The sheet is as tall as
 * its content up to half of the overlay and scrolls beyond that, so the aiming area keeps its
 * room.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  overlay: { flex: 1, pointerEvents: "box-none" },
  // On a narrow phone the two on the right go below.
  bar: {
    flexDirection: "row",
    flexWrap: "wrap",
    justifyContent: "space-between",
    gap: 8,
    paddingHorizontal: 12,
  },
  controls: { flexDirection: "row", gap: 8 },
  sheet: {
    flexGrow: 0,
    flexShrink: 0,
    maxHeight: "50%",
    borderTopLeftRadius: radius.md,
    borderTopRightRadius: radius.md,
  },
  sheetContent: { gap: 12, padding: 16 },
});
