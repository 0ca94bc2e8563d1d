import { StyleSheet, Text, useWindowDimensions, View } from "react-native";

import { discoverActionLabel, discoverSubtitle } from "../community-discovery";

import type { DiscoverItem } from "@/chat/records";
import { Button } from "@/shell/ui/button";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { InlineError } from "@/shell/ui/inline-error";
import { fonts } from "@/shell/ui/theme";
import { useNameLines } from "@/shell/ui/use-name-lines";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  item: DiscoverItem;
  /** The member is entering this conversation. */
  busy: boolean;
  /** The member is entering another one. */
  disabled: boolean;
  error: string | null;
  onOpen: (conversationId: string) => void;
  onJoin: (item: DiscoverItem) => void;
};

export function DiscoverItemRow({ item, busy, disabled, error, onOpen, onJoin }: Props) {
  const { colors } = useTheme();
  const nameLines = useNameLines();
  const { fontScale } = useWindowDimensions();
  const { conversation, joined } = item;
  const { id, kind, title, avatarUrl } = conversation;
  const action = discoverActionLabel(kind);
  return (
    <View style={styles.frame}>
      <View style={styles.row}>
        <ChatAvatar id={id} name={title} uri={avatarUrl} size={48} />
        <View style={[styles.lines, { flexBasis: 110 * fontScale }]}>
          <Text numberOfLines={nameLines} style={[styles.title, { color: colors.text0 }]}>
            {title}
          </Text>
          <Text numberOfLines={nameLines} style={[styles.subtitle, { color: colors.text1 }]}>
            {discoverSubtitle(conversation)}
          </Text>
        </View>
        {joined ? (
          <Button
            label="Открыть"
            spokenLabel={`Открыть ${title}`}
            onPress={() => onOpen(id)}
            style={styles.button}
          />
        ) : (
          <Button
            label={action}
            spokenLabel={busy ? `Вхожу в ${title}` : `${action}: ${title}`}
            palette={{ text: colors.onMint, border: colors.mint, fill: colors.mint }}
            busy={busy}
            disabled={busy || disabled}
            onPress={() => onJoin(item)}
            style={styles.button}
          />
        )}
      </View>
      {error === null ? null : <InlineError message={error} />}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { gap: 8 },
  row: {
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    justifyContent: "flex-end",
    gap: 12,
    minHeight: 68,
    paddingVertical: 6,
  },
  lines: { flexGrow: 1, flexShrink: 1, gap: 2 },
  title: { textAlign: "left", fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  subtitle: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  button: { minWidth: 96 },
});
