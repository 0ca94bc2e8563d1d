/*
 * Draws one person's tile: live video, a note in place of their own shared screen, or an avatar.
 * The tile says what is meant to be seen, the stream whether it is there yet, and the caption
 * learns whether it lies over a picture.
 */
import { StyleSheet, Text, View } from "react-native";

import { participantAccessibilityLabel, type CallPerson } from "../call-people";
import type { VideoTile } from "../group-call-view";
import { TileCaption } from "./tile-caption";

import { CallIcon } from "@/calls/ui/call-icon";
import { VideoView } from "@/platform/video-view";
import type { CallMediaStream } from "@/platform/webrtc-types";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

export type Picture = {
  tile: VideoTile;
  person: CallPerson;
  /** Null while there is no picture to show. */
  stream: CallMediaStream | null;
};

/** Somebody in the call: their camera or screen, or who they are. */
export function PictureTile({ tile, person, stream, avatarSize }: Picture & { avatarSize: number }) {
  const { colors } = useTheme();
  const { user } = person.participant;
  const { isSelf, screen, view } = tile;
  // The member's own screen is never played back to them, even with a stream at hand, since it
  // could show itself within itself. That also means `mirror` only ever turns their own camera.
  const ownScreen = isSelf && screen;
  const showsVideo = stream !== null && !ownScreen;
  // Whether the camera is off comes from the tile's view and not from the stream, so a picture
  // that is still on its way isn't spoken of as switched off. A shared screen is fitted whole, as
  // cropping would cut off its edges; a camera fills the tile.
  return (
    <View
      accessible
      role="listitem"
      aria-label={participantAccessibilityLabel(person, { screen, cameraOff: view === "avatar" })}
      style={[
        styles.tile,
        { backgroundColor: colors.bg1, borderColor: person.speaking ? colors.cyan : colors.glassBorder },
      ]}
    >
      {showsVideo ? (
        <VideoView
          stream={stream}
          mirror={isSelf}
          fit={screen ? "contain" : "cover"}
          style={StyleSheet.absoluteFill}
        />
      ) : ownScreen ? (
        <View style={styles.content}>
          <CallIcon name="screen" size={avatarSize > 48 ? 36 : 24} color={colors.text1} />
          <Text style={[styles.note, { color: colors.text1 }]}>Вы показываете экран</Text>
        </View>
      ) : (
        <View style={styles.content}>
          <ChatAvatar id={user.id} name={user.name} uri={user.avatarUrl} size={avatarSize} />
        </View>
      )}
      <TileCaption person={person} screen={screen} overPicture={showsVideo} />
    </View>
  );
}

const styles = StyleSheet.create({
  tile: {
    flex: 1,
    borderWidth: 2,
    borderRadius: radius.md,
    overflow: "hidden",
  },
  content: {
    flex: 1,
    alignItems: "center",
    justifyContent: "center",
    gap: 6,
    paddingHorizontal: 12,
    overflow: "hidden",
  },
  note: { fontFamily: fonts.bodyMedium, fontSize: 14, lineHeight: 20, textAlign: "center" },
});
