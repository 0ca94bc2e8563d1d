/*
 * Lays the camera's picture under the phrase card, a free area that asks for a look, and the
 * controls. What is shown follows the loop's view, and presses go back to the loop, which decides
 * what comes of them. The loop is handed in, so this screen neither creates it nor tells it
 * whether the member is here.
 */
import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { useBackInSection } from "../../way-back";
import type { EyeLoop } from "../eye-loop";
import { missingRussianVoice } from "../eye-rules";
import { availableVoices } from "../speech-output";
import { EyeCamera } from "./eye-camera";
import { EyeControls } from "./eye-controls";
import { EyePhrase } from "./eye-phrase";
import { EyeVoiceWarning } from "./eye-voice-warning";

import { useStore } from "@/shell/store";
import { PressArea } from "@/shell/ui/press-area";
import { useRoomForCall } from "@/shell/ui/room-for-call";
import { hitTarget } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** The camera's picture with large controls over it; all that lies free between them asks for a look. */
export function EyeAssistant({ loop }: { loop: EyeLoop }) {
  const { colors } = useTheme();
  const top = useSafeAreaInsets().top + useRoomForCall();
  const view = useStore(loop.view);
  const goBack = useBackInSection();
  const noRussianVoice = useNoRussianVoice();
  // Kept here and not in the camera, which is keyed by its run: a new run mounts a new camera and
  // would lose the size. Null means that none has been picked yet, or that none could be read.
  const [pictureSize, setPictureSize] = useState<string | null>(null);
  return (
    <View style={[styles.fill, { backgroundColor: colors.bg2 }]}>
      {view.cameraOn && (
        <EyeCamera
          key={view.cameraRun}
          loop={loop}
          run={view.cameraRun}
          pictureSize={pictureSize}
          onPictureSize={setPictureSize}
        />
      )}
      <View style={[styles.cards, { paddingTop: top + 12 }]}>
        <EyePhrase view={view} />
        {noRussianVoice && <EyeVoiceWarning />}
      </View>
      <PressArea
        role="button"
        aria-label="Спросить сейчас"
        accessibilityHint="Скажу вслух, что видит камера"
        onPress={() => loop.askNow()}
        style={styles.ask}
      />
      <EyeControls loop={loop} view={view} onBack={goBack} />
    </View>
  );
}

/**
 * False until the voices are known, and also for an empty list, so the warning doesn't show merely
 * because the phone tells nothing.
 */
function useNoRussianVoice(): boolean {
  const [isMissing, setIsMissing] = useState(false);
  useEffect(() => {
    // Cleared on unmount, so that a list of voices that comes late sets no state.
    let current = true;
    void availableVoices().then((voices) => current && setIsMissing(missingRussianVoice(voices)));
    return () => {
      current = false;
    };
  }, []);
  return isMissing;
}

/**
 * The area for asking takes the height that is left and keeps at least one hit target, while the
 * cards give way when a phrase is long.
 */
const styles = StyleSheet.create({
  fill: { flex: 1 },
  ask: { flex: 1, minHeight: hitTarget },
  cards: { flexShrink: 1, paddingHorizontal: 12, gap: 10 },
});
