import { useEffect, useState } from "react";
import { Animated, Modal, ScrollView, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import type { ChatStatus, StatusApi, StatusAuthor } from "../statuses-api";
import { useStatusPlayback } from "../use-status-playback";
import { StatusHeader } from "./status-header";
import { StatusProgress } from "./status-progress";
import { StatusStage } from "./status-stage";
import { useDismissSwipe } from "./use-dismiss-swipe";

import { useReducedMotion } from "@/platform/motion";
import { useScreenReader } from "@/platform/screen-reader";
import { SystemBars } from "@/platform/system-bars";
import { ConfirmDialog } from "@/shell/ui/confirm-dialog";
import { InlineError } from "@/shell/ui/inline-error";
import { useClosedWithOthers } from "@/shell/ui/open-overlays";
import { dark, darkTheme, fonts } from "@/shell/ui/theme";
import { ThemeContext } from "@/shell/ui/use-theme";
import { useAppInFront } from "@/shell/use-app-in-front";

type Props = {
  authors: readonly StatusAuthor[];
  startAuthor: number;
  /** The member. */
  viewerId: string;
  statusApi: StatusApi;
  /** The viewer has asked to go and fades. */
  leaving?: boolean;
  onClose: () => void;
  /** Something was seen or deleted. */
  onChanged: () => void;
};

export const FADE_MS = 180;

/** Statuses over the whole screen, one after the other. */
export function StatusViewer({ leaving = false, ...props }: Props) {
  const { top, bottom } = useSafeAreaInsets();
  const reducedMotion = useReducedMotion();
  const screenReader = useScreenReader();
  const inFront = useAppInFront();
  const [held, setHeld] = useState(false);
  const [toDelete, setToDelete] = useState<ChatStatus | null>(null);
  const swipe = useDismissSwipe();
  const paused = held || swipe.pulling || toDelete !== null || !inFront || leaving;
  const playback = useStatusPlayback({ ...props, held: paused, waitsForMember: screenReader });
  const { author, status, position, own, error, step, close } = playback;

  useClosedWithOthers(true, close);

  const [opacity] = useState(() => new Animated.Value(1));
  useEffect(() => {
    if (!leaving) return;
    Animated.timing(opacity, {
      toValue: 0,
      duration: reducedMotion ? 0 : FADE_MS,
      useNativeDriver: true,
    }).start();
  }, [leaving, opacity, reducedMotion]);

  if (!author || !status) return null;
  return (
    <>
      <Modal
        visible
        transparent
        statusBarTranslucent
        navigationBarTranslucent
        animationType={reducedMotion ? "none" : "fade"}
        onRequestClose={close}
      >
        <ThemeContext value={darkTheme}>
          {leaving ? null : <SystemBars scheme="dark" />}
          <Animated.View
            aria-modal
            {...swipe.responders(close)}
            style={[styles.screen, { opacity, transform: [{ translateY: swipe.offset }] }]}
          >
            <View style={{ height: top + 8 }} />
            <StatusProgress
              count={author.statuses.length}
              current={position.status}
              progress={playback.progress}
            />
            <StatusHeader
              author={author}
              status={status}
              own={own}
              onDelete={() => setToDelete(status)}
              onClose={close}
            />
            <StatusStage
              status={status}
              paused={paused}
              onStep={step}
              onHold={setHeld}
              onPictureShown={playback.showed}
              onClipProgress={playback.clipPlayed}
              onClipEnded={playback.clipEnded}
            />
            {status.media && status.text ? (
              <Caption key={status.id} text={status.text} onHold={setHeld} />
            ) : null}
            {error !== null ? (
              <View style={styles.error}>
                <InlineError message={error} />
              </View>
            ) : null}
            <View style={{ height: bottom + 8 }} />
          </Animated.View>
        </ThemeContext>
      </Modal>
      <ConfirmDialog
        visible={toDelete !== null}
        title="Удалить статус?"
        message="Его больше никто не увидит, просмотры тоже пропадут."
        confirmLabel="Удалить"
        destructive
        busy={playback.deleting}
        onConfirm={() => toDelete && playback.remove(toDelete, () => setToDelete(null))}
        onCancel={() => setToDelete(null)}
      />
    </>
  );
}

/** A long one scrolls, and the time stands still for that. */
function Caption({ text, onHold }: { text: string; onHold: (held: boolean) => void }) {
  return (
    <ScrollView
      onScrollBeginDrag={() => onHold(true)}
      onScrollEndDrag={() => onHold(false)}
      style={styles.caption}
      contentContainerStyle={styles.captionContent}
    >
      <Text style={styles.captionText}>{text}</Text>
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: dark.bg0 },
  caption: { flexGrow: 0, maxHeight: "30%" },
  captionContent: { paddingHorizontal: 24, paddingVertical: 12 },
  captionText: {
    textAlign: "center",
    color: dark.text0,
    fontFamily: fonts.bodyMedium,
    fontSize: 16,
    lineHeight: 23,
  },
  error: { paddingHorizontal: 16, paddingVertical: 8 },
});
