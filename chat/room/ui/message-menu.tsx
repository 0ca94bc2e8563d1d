import { StyleSheet, Text, View } from "react-native";

import type { ChatMessage } from "../../records";
import { messageActionFlags } from "../message-actions";
import { MessageBubble } from "./message-bubble";

import { CHAT_REACTION_EMOJIS } from "@/contracts/chat";
import { BottomSheet, SheetRow } from "@/shell/ui/bottom-sheet";
import { hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

/** One row; on the narrowest phones the second half goes below the first. */
const REACTION_HALVES = [CHAT_REACTION_EMOJIS.slice(0, 4), CHAT_REACTION_EMOJIS.slice(4)];

type MessageHandler = (message: ChatMessage) => void;

type Actions = {
  myUserId: string;
  /** Answers and changes are written in the room's field, which stands there only for those who may write. */
  canWrite: boolean;
  onReact: (message: ChatMessage, emoji: string) => void;
  onReply: MessageHandler;
  onCopy: MessageHandler;
  onEdit: MessageHandler;
  onDelete: MessageHandler;
};

type Props = Actions & {
  /** Null while the menu is shut. */
  message: ChatMessage | null;
  onClose: () => void;
};

/** All that can be done with one message. */
export function MessageMenu({ message, onClose, ...actions }: Props) {
  return (
    <BottomSheet
      visible={message !== null}
      label="Действия с сообщением"
      about={
        message && (
          <MessageBubble message={message} mine={message.author.id === actions.myUserId} showAuthor still />
        )
      }
      onClose={onClose}
    >
      {message ? <MessageActions message={message} {...actions} /> : null}
    </BottomSheet>
  );
}

function MessageActions({
  message,
  myUserId,
  canWrite,
  onReact,
  onReply,
  onCopy,
  onEdit,
  onDelete,
}: Actions & { message: ChatMessage }) {
  const { colors } = useTheme();
  const { reply, edit, ...others } = messageActionFlags(message, myUserId);
  const allowed = { ...others, reply: canWrite && reply, edit: canWrite && edit };
  return (
    <>
      <View style={styles.reactions}>
        {REACTION_HALVES.map((half) => (
          <View key={half[0]} style={styles.half}>
            {half.map((emoji) => (
              <Touchable
                key={emoji}
                aria-label={`Реакция ${emoji}`}
                onPress={() => onReact(message, emoji)}
                borderless
                style={styles.reaction}
              >
                <Text allowFontScaling={false} style={styles.emoji}>
                  {emoji}
                </Text>
              </Touchable>
            ))}
          </View>
        ))}
      </View>
      {Object.values(allowed).includes(true) ? (
        <View style={[styles.divider, { backgroundColor: colors.glassBorder }]} />
      ) : null}
      {allowed.reply ? <SheetRow label="Ответить" onPress={() => onReply(message)} /> : null}
      {allowed.copy ? <SheetRow label="Копировать текст" onPress={() => onCopy(message)} /> : null}
      {allowed.edit ? <SheetRow label="Изменить" onPress={() => onEdit(message)} /> : null}
      {allowed.delete ? <SheetRow destructive label="Удалить" onPress={() => onDelete(message)} /> : null}
    </>
  );
}

const styles = StyleSheet.create({
  reactions: { flexDirection: "row", flexWrap: "wrap" },
  half: { flexGrow: 1, flexDirection: "row", justifyContent: "space-around" },
  reaction: { width: hitTarget, height: hitTarget, alignItems: "center", justifyContent: "center" },
  emoji: { fontSize: 24, lineHeight: 32 },
  divider: { height: StyleSheet.hairlineWidth, marginTop: 8, marginBottom: 4 },
});
