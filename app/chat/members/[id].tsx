import { Stack, useLocalSearchParams } from "expo-router";
import { FlatList, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import {
  canDeleteConversation,
  canEditConversation,
  canInvite,
  canRemoveMember,
  canSetRole,
  describeMemberAction,
  leaveLabel,
  type MemberAction,
} from "@/chat/groups/conversation-members";
import { EditCard } from "@/chat/groups/ui/edit-card";
import { InviteBlock } from "@/chat/groups/ui/invite-block";
import { MemberRow } from "@/chat/groups/ui/member-row";
import { useConversationMembers } from "@/chat/groups/use-conversation-members";
import type { ChatConversation } from "@/chat/records";
import { PendingList } from "@/chat/ui/pending-list";
import { useSession } from "@/shell/session/session-context";
import { withPlural } from "@/shell/text/plural";
import { ActionButton } from "@/shell/ui/action-button";
import { ActionFailure } from "@/shell/ui/action-failure";
import { ConfirmDialog } from "@/shell/ui/confirm-dialog";
import { PressGuard } from "@/shell/ui/press-guard";
import { ScreenBody } from "@/shell/ui/screen-body";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

export default function ConversationMembersScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Участники" }} />
      <ConversationMembers key={id} id={id} />
    </>
  );
}

function ConversationMembers({ id }: { id: string }) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { user } = useSession();
  const {
    conversation,
    members,
    loadError,
    loading,
    load,
    people,
    busyUserId,
    actionError,
    invite,
    setRole,
    pendingAction,
    ask,
    cancel,
    confirming,
    confirm,
  } = useConversationMembers(id);

  if (conversation === null) {
    return <PendingList error={loadError} retrying={loading} onRetry={load} />;
  }
  const { kind, myRole, visibility } = conversation;
  const question = pendingAction && describeMemberAction(pendingAction, kind);
  return (
    <ScreenBody>
      <ActionFailure message={actionError} />
      <FlatList
        data={members}
        keyExtractor={(member) => member.user.id}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}
        renderItem={({ item }) => {
          const isMe = item.user.id === user?.id;
          return (
            <MemberRow
              member={item}
              isMe={isMe}
              canSetRole={canSetRole(myRole, item.role)}
              canRemove={canRemoveMember({ kind, myRole, targetRole: item.role, isMe })}
              busy={busyUserId === item.user.id}
              onSetRole={setRole}
              onRemove={(userId, name) => ask({ kind: "remove", userId, name })}
            />
          );
        }}
        ListHeaderComponent={
          <View style={styles.header}>
            {visibility && canEditConversation(kind, myRole) ? (
              <EditCard conversation={conversation} />
            ) : null}
            <Text role="heading" style={[styles.count, { color: colors.text1 }]}>
              {withPlural(members.length, "участник", "участника", "участников")}
            </Text>
          </View>
        }
        ListFooterComponent={
          <View style={styles.footer}>
            {canInvite(kind, myRole) ? (
              <InviteBlock people={people} members={members} busyUserId={busyUserId} onInvite={invite} />
            ) : null}
            <Exits kind={kind} myRole={myRole} ask={ask} />
          </View>
        }
      />
      {/* Whoever comes, goes or rises moves the others: a press meant for one must not reach another. */}
      <PressGuard onTop={members.map((member) => member.user.id).join()} />
      <ConfirmDialog
        visible={question !== null}
        title={question?.title ?? ""}
        message={question?.message ?? ""}
        confirmLabel={question?.confirmLabel ?? ""}
        destructive
        busy={confirming}
        onConfirm={confirm}
        onCancel={cancel}
      />
    </ScreenBody>
  );
}

type ExitsProps = Pick<ChatConversation, "kind" | "myRole"> & { ask: (action: MemberAction) => void };

function Exits({ kind, myRole, ask }: ExitsProps) {
  return (
    <View style={styles.exits}>
      <ActionButton label={leaveLabel(kind)} onPress={() => ask({ kind: "leave" })} />
      {canDeleteConversation(kind, myRole) ? (
        <ActionButton label="Удалить беседу" tone="destructive" onPress={() => ask({ kind: "delete" })} />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingTop: 12 },
  header: { gap: 16, paddingBottom: 4 },
  count: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18, textTransform: "uppercase" },
  footer: { gap: 28, paddingTop: 20 },
  exits: { gap: 12 },
});
