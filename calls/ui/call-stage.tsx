import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import type { ChatCallsValue } from "../call-context";
import type { ChatCall, ChatCallParty } from "../call-records";
import { localPreviewView, stageView } from "../call-rules";
import { companionOf } from "../call-state";
import { shouldMirrorVideo } from "../connection/call-media";
import { CallIcon } from "./call-icon";

import { VideoView } from "@/platform/video-view";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { dark, fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { calls: ChatCallsValue; call: ChatCall };
type StageProps = Props & {
  /** The screen is wider than high. */
  lying: boolean;
  children?: ReactNode;
};

/** Whom the member talks to, in picture or by name, and what the member's own camera shows. */
export function CallStage({ calls, call, lying, children }: StageProps) {
  const { state, selfId, remoteStream, remoteVideoOn, relayed, pipActive } = calls;
  const { phase } = state;
  const companion = companionOf(call, selfId);
  const view = stageView({ kind: call.kind, phase, hasRemoteStream: remoteStream !== null, remoteVideoOn });
  const showsVideo = view === "remote-video" && remoteStream !== null;
  return (
    <View style={styles.stage}>
      {showsVideo ? (
        <VideoView
          stream={remoteStream}
          mirror={shouldMirrorVideo({ surface: "remote" })}
          style={StyleSheet.absoluteFill}
        />
      ) : null}
      {pipActive ? null : (
        <>
          {showsVideo ? (
            <VideoCaption name={companion.name} />
          ) : (
            <Companion
              companion={companion}
              cameraIsOff={call.kind === "video" && phase === "active" && !remoteVideoOn}
              belowPreview={call.kind === "video" && !lying}
            />
          )}
          <OwnPicture calls={calls} call={call} />
          {relayed && phase === "active" ? <RelayBadge /> : null}
          {children}
        </>
      )}
    </View>
  );
}

type CompanionProps = {
  companion: ChatCallParty;
  cameraIsOff: boolean;
  /** Upright, the member's own picture wants room beside the avatar. */
  belowPreview: boolean;
};

function Companion({ companion, cameraIsOff, belowPreview }: CompanionProps) {
  const { colors } = useTheme();
  const { id, name, avatarUrl } = companion;
  return (
    <View style={[styles.companion, belowPreview && styles.belowPreview]}>
      <ChatAvatar id={id} name={name} uri={avatarUrl} size={112} />
      <Text role="heading" numberOfLines={3} style={[styles.name, { color: colors.text0 }]}>
        {name}
      </Text>
      {cameraIsOff ? (
        <Text accessibilityLiveRegion="polite" style={[styles.note, { color: colors.text1 }]}>
          Камера выключена
        </Text>
      ) : null}
    </View>
  );
}

function VideoCaption({ name }: { name: string }) {
  return (
    <View style={styles.caption}>
      <Text role="heading" numberOfLines={2} style={styles.captionText}>
        {name}
      </Text>
    </View>
  );
}

function OwnPicture({ calls, call }: Props) {
  const { colors } = useTheme();
  const { top, right } = useSafeAreaInsets();
  const { state, localStream, sendingVideo, pipActive, cameraFacing } = calls;
  const view = localPreviewView({
    kind: call.kind,
    phase: state.phase,
    hasLocalStream: localStream !== null,
    sendingVideo,
    pipActive,
  });
  if (view === "none" || !localStream) return null;
  // While it rings the camera waits for the call: nobody has turned it off.
  if (view === "placeholder" && !state.cameraOff) return null;
  const frame = [
    styles.preview,
    { top: top + 12, right: right + 12, backgroundColor: colors.bg1, borderColor: colors.glassBorder },
  ];
  if (view === "placeholder") {
    return (
      <View accessible role="img" aria-label="Ваша камера выключена" style={frame}>
        <CallIcon name="camera" color={colors.text1} off />
      </View>
    );
  }
  return (
    <View style={frame}>
      <VideoView
        stream={localStream}
        mirror={shouldMirrorVideo({ surface: "local-preview", facing: cameraFacing })}
        onTop
        style={StyleSheet.absoluteFill}
      />
    </View>
  );
}

function RelayBadge() {
  const { colors } = useTheme();
  const { top, left } = useSafeAreaInsets();
  return (
    <View
      style={[
        styles.relay,
        { top: top + 12, left: left + 12, backgroundColor: colors.bg1, borderColor: colors.glassBorder },
      ]}
    >
      <Text style={[styles.relayText, { color: colors.text1 }]}>Через ретранслятор</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  stage: { flex: 1, alignItems: "center", justifyContent: "center", overflow: "hidden" },
  companion: { width: "100%", maxWidth: 480, alignItems: "center", paddingHorizontal: 24 },
  belowPreview: { paddingTop: 96 },
  name: { marginTop: 20, fontFamily: fonts.bodyBold, fontSize: 24, lineHeight: 32, textAlign: "center" },
  note: { marginTop: 8, fontFamily: fonts.bodyMedium, fontSize: 15, lineHeight: 21, textAlign: "center" },
  caption: {
    position: "absolute",
    bottom: 12,
    maxWidth: "90%",
    paddingHorizontal: 16,
    paddingVertical: 6,
    borderRadius: radius.md,
    backgroundColor: dark.scrim,
  },
  captionText: {
    color: dark.text0,
    fontFamily: fonts.bodyBold,
    fontSize: 18,
    lineHeight: 24,
    textAlign: "center",
  },
  preview: {
    position: "absolute",
    width: 108,
    height: 144,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: radius.md,
    overflow: "hidden",
  },
  relay: {
    position: "absolute",
    paddingHorizontal: 12,
    paddingVertical: 5,
    borderWidth: 1,
    borderRadius: 999,
  },
  relayText: { fontFamily: fonts.bodySemiBold, fontSize: 12, lineHeight: 16 },
});
