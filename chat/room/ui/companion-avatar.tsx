import { useState } from "react";
import { StyleSheet, View } from "react-native";

import type { UserRef } from "../../records";

import { ringOf, statusA11yLabel } from "@/people/statuses/status-rules";
import { createStatusApi } from "@/people/statuses/statuses-api";
import { useStatusViewer } from "@/people/statuses/ui/use-status-viewer";
import { useStatusesOf } from "@/people/statuses/use-statuses-of";
import { useSession } from "@/shell/session/session-context";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { Touchable } from "@/shell/ui/touchable";

const SIZE = 36;
/** Around the avatar: the ring finds its place there, and the title stays where it is. */
const RING_ROOM = 5;

type Props = { companion: UserRef; title: string };

/** The other one of a direct chat. The avatar opens their statuses, if there are any. */
export function CompanionAvatar({ companion, title }: Props) {
  const { api, user } = useSession();
  const [statusApi] = useState(() => createStatusApi(api));
  const { author, reload } = useStatusesOf(statusApi, companion.id, { afterFailure: "keep" });
  const { open, viewer } = useStatusViewer({ statusApi, viewerId: user?.id ?? "", onChanged: reload });
  const avatar = (
    <ChatAvatar id={companion.id} name={title} uri={companion.avatarUrl} size={SIZE} ring={ringOf(author)} />
  );
  return (
    <>
      {author ? (
        <Touchable
          aria-label={statusA11yLabel(title, author.unseen)}
          borderless
          onPress={() => open([author])}
          style={styles.frame}
        >
          {avatar}
        </Touchable>
      ) : (
        <View style={styles.frame}>{avatar}</View>
      )}
      {viewer}
    </>
  );
}

const styles = StyleSheet.create({
  frame: { padding: RING_ROOM, borderRadius: SIZE / 2 + RING_ROOM },
});
