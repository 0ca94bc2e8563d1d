import { StyleSheet, Text, View } from "react-native";

import type { ChatStatus, StatusAuthor } from "../statuses-api";

import { ChatIcon } from "@/chat/ui/chat-icon";
import { useChatStamp } from "@/chat/use-chat-stamp";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { PressGuard } from "@/shell/ui/press-guard";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  author: StatusAuthor;
  status: ChatStatus;
  /** The member's own: they see who many looked, and may delete it. */
  own: boolean;
  onDelete: () => void;
  onClose: () => void;
};

/** Whose status it is, and since when. */
export function StatusHeader({ author: { user }, status, own, onDelete, onClose }: Props) {
  const { colors } = useTheme();
  const since = useChatStamp(status.createdAt);
  return (
    <View style={styles.row}>
      <ChatAvatar id={user.id} name={user.name} uri={user.avatarUrl} size={36} round />
      <View accessible style={styles.texts}>
        <Text numberOfLines={1} style={[styles.name, { color: colors.text0 }]}>
          {own ? "Мой статус" : user.name}
        </Text>
        <Text numberOfLines={1} style={[styles.stamp, { color: colors.text1 }]}>
          {since}
        </Text>
      </View>
      {own ? (
        <>
          <View accessible role="img" aria-label={`Просмотров: ${status.viewCount}`} style={styles.views}>
            <ChatIcon name="eye" size={20} color={colors.text1} />
            <Text style={[styles.count, { color: colors.text1 }]}>{status.viewCount}</Text>
          </View>
          <View>
            <Touchable
              // A finger that is on it as the next one comes meant the one before.
              key={status.id}
              aria-label="Удалить статус"
              borderless
              onPress={onDelete}
              style={styles.button}
            >
              <ChatIcon name="trash" color={colors.text0} />
            </Touchable>
            {/* The next one comes by itself, and the question covers which one it is about. */}
            <PressGuard onTop={status.id} />
          </View>
        </>
      ) : null}
      <Touchable aria-label="Закрыть" borderless onPress={onClose} style={styles.button}>
        <ChatIcon name="close" color={colors.text0} />
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", paddingVertical: 8, paddingLeft: 12, paddingRight: 4 },
  texts: { flex: 1, paddingHorizontal: 10 },
  name: { textAlign: "left", fontFamily: fonts.bodyBold, fontSize: 15, lineHeight: 20 },
  stamp: { fontFamily: fonts.body, fontSize: 12, lineHeight: 16 },
  views: { flexDirection: "row", alignItems: "center", gap: 6, paddingHorizontal: 8 },
  count: { fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20, fontVariant: ["tabular-nums"] },
  button: {
    width: hitTarget,
    height: hitTarget,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: hitTarget / 2,
  },
});
