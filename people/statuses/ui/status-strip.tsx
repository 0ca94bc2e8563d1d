import { useState, type ReactNode } from "react";
import { FlatList, StyleSheet, Text, useWindowDimensions, View } from "react-native";

import { ringOf, statusA11yLabel } from "../status-rules";
import type { StatusApi } from "../statuses-api";
import { useStatusFeed } from "../use-status-feed";
import { StatusComposer } from "./status-composer";
import { useStatusViewer } from "./use-status-viewer";

import type { UserRef } from "@/chat/records";
import { ChatIcon } from "@/chat/ui/chat-icon";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import type { StatusRingCounts } from "@/shell/ui/ring-arcs";
import { fonts } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

const TILE_WIDTH = 68;
const CAPTION_SCALE_MAX = 1.3;
const AVATAR_SIZE = 56;
/** Around the avatar, for its ring. */
const RING_ROOM = 5;
const BADGE_SIZE = 24;

/** Grows with its caption. */
const useTileWidth = () => TILE_WIDTH * Math.min(useWindowDimensions().fontScale, CAPTION_SCALE_MAX);

type Props = {
  statusApi: StatusApi;
  /** The member. */
  me: UserRef;
  /** Grows whenever the statuses are to be loaded again. */
  reloadKey: number;
  onChanged: () => void;
};

/** The member's own statuses and those of others, side by side. */
export function StatusStrip({ statusApi, me, reloadKey, onChanged }: Props) {
  const { colors } = useTheme();
  const { mine, others } = useStatusFeed(statusApi, reloadKey);
  const { open, viewer } = useStatusViewer({ statusApi, viewerId: me.id, onChanged });
  const sideRoom = 16 - (useTileWidth() - AVATAR_SIZE) / 2 + RING_ROOM;
  const [writing, setWriting] = useState(false);
  const write = () => setWriting(true);
  return (
    <View aria-label="Статусы" style={styles.strip}>
      <FlatList
        horizontal
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={[styles.tiles, { paddingHorizontal: sideRoom }]}
        data={others}
        keyExtractor={({ user }) => user.id}
        windowSize={5}
        ListHeaderComponent={
          <Tile
            person={me}
            ring={ringOf(mine, true)}
            label={mine ? "Мой статус: посмотреть" : "Добавить статус"}
            caption="Мой статус"
            captionColor={colors.text0}
            onPress={mine ? () => open([mine]) : write}
          >
            <Touchable
              aria-label="Новый статус"
              hitSlop={10}
              rippleColor={colors.onMint}
              onPress={write}
              style={[styles.badge, { backgroundColor: colors.mint, borderColor: colors.bg0 }]}
            >
              <ChatIcon name="attach" size={16} color={colors.onMint} />
            </Touchable>
          </Tile>
        }
        renderItem={({ item: author, index }) => (
          <Tile
            person={author.user}
            ring={ringOf(author)}
            label={statusA11yLabel(author.user.name, author.unseen)}
            caption={author.user.name}
            captionColor={author.unseen > 0 ? colors.text0 : colors.text1}
            onPress={() => open(others, index)}
          />
        )}
      />
      {viewer}
      {writing ? (
        <StatusComposer
          statusApi={statusApi}
          memberId={me.id}
          onClose={() => setWriting(false)}
          onCreated={onChanged}
        />
      ) : null}
    </View>
  );
}

type TileProps = {
  person: UserRef;
  ring: StatusRingCounts | null;
  label: string;
  caption: string;
  captionColor: string;
  onPress: () => void;
  children?: ReactNode;
};

function Tile({ person, ring, label, caption, captionColor, onPress, children }: TileProps) {
  return (
    <View style={[styles.tile, { width: useTileWidth() }]}>
      <View>
        <Touchable aria-label={label} borderless onPress={onPress} style={styles.avatar}>
          <ChatAvatar
            id={person.id}
            name={person.name}
            uri={person.avatarUrl}
            size={AVATAR_SIZE}
            ring={ring}
            round
          />
        </Touchable>
        {children}
      </View>
      {/* The avatar's label says it already. */}
      <Text
        aria-hidden
        importantForAccessibility="no"
        numberOfLines={1}
        maxFontSizeMultiplier={CAPTION_SCALE_MAX}
        style={[styles.caption, { color: captionColor }]}
      >
        {caption}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  // From edge to edge, so that the tiles leave the screen and not a box within it.
  strip: { marginHorizontal: -16 },
  tiles: { gap: 8 },
  tile: { alignItems: "center", gap: 4 },
  avatar: { padding: RING_ROOM, borderRadius: AVATAR_SIZE / 2 + RING_ROOM },
  badge: {
    position: "absolute",
    right: 2,
    bottom: 2,
    width: BADGE_SIZE,
    height: BADGE_SIZE,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 2,
    borderRadius: BADGE_SIZE / 2,
  },
  caption: {
    width: "100%",
    textAlign: "center",
    fontFamily: fonts.bodyMedium,
    fontSize: 12,
    lineHeight: 16,
  },
});
