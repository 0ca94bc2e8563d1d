/*
 * Draws one member of a conversation: avatar, name with a mark for the reader's own row, role, and
 * beneath them up to two buttons. It decides no rights itself; the parent passes them in as flags
 * and hears of a press through the callbacks. While the row is busy, a spinner stands beside the
 * name and the same flag goes to both buttons.
 */
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import type { ChatMember } from "../../records";
import { CHAT_MEMBER_ROLE_LABELS, nextRoleAction } from "../conversation-members";

import { ActionButton } from "@/shell/ui/action-button";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { fonts } from "@/shell/ui/theme";
import { useNameLines } from "@/shell/ui/use-name-lines";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  member: ChatMember;
  isMe: boolean;
  /**
   * Independent of canRemove: either one alone brings up the row of buttons, and with neither it
   * is left out, so no empty gap remains beneath the name.
   */
  canSetRole: boolean;
  canRemove: boolean;
  busy: boolean;
  /**
   * The role is the one to change to, not the present one. Its type leaves out owner, so ownership
   * can't be passed on through this row.
   */
  onSetRole: (userId: string, role: "admin" | "member") => void;
  onRemove: (userId: string, name: string) => void;
};

export function MemberRow({ member, isMe, canSetRole, canRemove, busy, onSetRole, onRemove }: Props) {
  const { colors } = useTheme();
  const nameLines = useNameLines();
  const { user, role } = member;
  // Worked out even when canSetRole is false, as the result is read only inside that branch. The
  // label and the new role come from the same object, so the button's words can't drift from what
  // the press asks for.
  const next = nextRoleAction(role);
  return (
    <View style={styles.row}>
      <ChatAvatar id={user.id} name={user.name} uri={user.avatarUrl} size={40} />
      <View style={styles.content}>
        <View style={styles.person}>
          <View style={styles.lines}>
            <View style={styles.nameLine}>
              <Text numberOfLines={nameLines} style={[styles.name, { color: colors.text0 }]}>
                {user.name}
              </Text>
              {isMe ? <Text style={[styles.me, { color: colors.text0 }]}> (вы)</Text> : null}
            </View>
            <Text style={[styles.role, { color: colors.text1 }]}>{CHAT_MEMBER_ROLE_LABELS[role]}</Text>
          </View>
          {busy ? <ActivityIndicator color={colors.text1} /> : null}
        </View>
        {canSetRole || canRemove ? (
          <View style={styles.buttons}>
            {canSetRole ? (
              <ActionButton
                label={next.label}
                spokenLabel={`${next.label}: ${user.name}`}
                busy={busy}
                onPress={() => onSetRole(user.id, next.role)}
              />
            ) : null}
            {canRemove ? (
              <ActionButton
                label="Исключить"
                spokenLabel={`Исключить: ${user.name}`}
                tone="destructive"
                busy={busy}
                onPress={() => onRemove(user.id, user.name)}
              />
            ) : null}
          </View>
        ) : null}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: 12, paddingVertical: 8 },
  content: { flex: 1, gap: 8 },
  person: { flexDirection: "row", alignItems: "center", gap: 12, minHeight: 40 },
  lines: { flex: 1 },
  nameLine: { flexDirection: "row" },
  name: { flexShrink: 1, fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 21 },
  me: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 21 },
  role: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
});
