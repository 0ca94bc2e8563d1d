import { StyleSheet, View } from "react-native";

import type { ChatStatus } from "../statuses-api";
import { StatusPhoto } from "./status-photo";
import { StatusText } from "./status-text";
import { StatusVideo } from "./status-video";

import { PressArea } from "@/shell/ui/press-area";

const HOLD_MS = 220;

type ContentProps = {
  status: ChatStatus;
  /** A clip stands still. */
  paused: boolean;
  onPictureShown: () => void;
  onClipProgress: (fraction: number) => void;
  onClipEnded: () => void;
};

type Props = ContentProps & {
  onStep: (direction: 1 | -1) => void;
  onHold: (held: boolean) => void;
};

/** The status itself. A tap at its left leads back, one anywhere else goes on, and holding it stops the time. */
export function StatusStage({ onStep, onHold, ...content }: Props) {
  return (
    <View style={styles.stage}>
      {/* Above the zones for its few buttons; all other touches go through it. */}
      <View aria-live="polite" style={styles.content}>
        <StatusContent key={content.status.id} {...content} />
      </View>
      <View style={styles.zones}>
        <TapZone label="Предыдущий статус" share={33} onPress={() => onStep(-1)} onHold={onHold} />
        <TapZone label="Следующий статус" share={67} onPress={() => onStep(1)} onHold={onHold} />
      </View>
    </View>
  );
}

type ZoneProps = Pick<Props, "onHold"> & { label: string; share: number; onPress: () => void };

function TapZone({ label, share, onPress, onHold }: ZoneProps) {
  return (
    <PressArea
      role="button"
      aria-label={label}
      delayLongPress={HOLD_MS}
      onPress={onPress}
      onLongPress={() => onHold(true)}
      onPressOut={() => onHold(false)}
      style={{ flex: share }}
    />
  );
}

function StatusContent({ status, paused, onPictureShown, onClipProgress, onClipEnded }: ContentProps) {
  const { text, media } = status;
  if (!media) return <StatusText text={text ?? ""} />;
  if (media.kind === "photo") {
    return <StatusPhoto uri={media.url} label={text || "Фото статуса"} onShown={onPictureShown} />;
  }
  return (
    <StatusVideo
      media={media}
      label={text || "Видео статуса"}
      paused={paused}
      onProgress={onClipProgress}
      onEnded={onClipEnded}
    />
  );
}

const styles = StyleSheet.create({
  stage: { flex: 1 },
  content: { ...StyleSheet.absoluteFill, zIndex: 1, pointerEvents: "box-none" },
  zones: { ...StyleSheet.absoluteFill, flexDirection: "row" },
});
