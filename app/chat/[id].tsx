import { Stack, useLocalSearchParams } from "expo-router";
import { useDeferredValue, useState } from "react";

import { Composer } from "@/chat/composer/ui/composer";
import type { ChatMessage } from "@/chat/records";
import { MessageMenu } from "@/chat/room/ui/message-menu";
import { ReadOnlyFooter } from "@/chat/room/ui/read-only-footer";
import { RoomBody } from "@/chat/room/ui/room-body";
import { RoomHeaderButtons } from "@/chat/room/ui/room-header-buttons";
import { RoomTitle } from "@/chat/room/ui/room-title";
import { useChatRoom } from "@/chat/room/use-chat-room";
import { GroupCallStrip } from "@/group-calls/ui/group-call-strip";
import { copyText } from "@/platform/clipboard";
import { useReturnToRoom } from "@/shell/open-rooms";
import { useStore } from "@/shell/store";
import { ErrorBoundary } from "@/shell/ui/error-boundary";
import { longPressTap } from "@/shell/ui/haptics";
import { ScreenBody } from "@/shell/ui/screen-body";
import { useUnfinishedWork } from "@/shell/unfinished-work";

export default function ChatRoomScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <ChatRoom key={id} conversationId={id} />;
}

function ChatRoom({ conversationId }: { conversationId: string }) {
  const parts = useChatRoom(conversationId);
  const { room, composer, commands, viewerId } = parts;
  useReturnToRoom(conversationId);
  useUnfinishedWork(composer.isInUse);
  const conversation = useStore(room.conversation);
  // The navigation draws itself anew for each change of the options: the messages come first.
  const title = useDeferredValue(conversation?.title ?? "");
  const [menuMessage, setMenuMessage] = useState<ChatMessage | null>(null);

  function openMenu(message: ChatMessage): void {
    longPressTap();
    setMenuMessage(message);
  }

  /** The menu closes with whatever is chosen in it. */
  function closing<Choice extends unknown[]>(action: (...choice: Choice) => unknown) {
    return (...choice: Choice) => {
      setMenuMessage(null);
      void action(...choice);
    };
  }

  return (
    <>
      <Stack.Screen
        options={{
          headerShown: true,
          title,
          // The header is drawn outside of the screen, and so of its error boundary.
          headerTitle: () => (
            <ErrorBoundary fallback={() => null}>
              <RoomTitle room={room} />
            </ErrorBoundary>
          ),
          headerTitleAlign: "left",
          headerRight: () => (
            <ErrorBoundary fallback={() => null}>
              <RoomHeaderButtons room={room} />
            </ErrorBoundary>
          ),
        }}
      />
      <ScreenBody>
        {conversation ? <GroupCallStrip conversationId={conversationId} /> : null}
        <RoomBody {...parts} onOpenMenu={openMenu} />
        {conversation?.canWrite ? <Composer {...parts} conversationId={conversationId} /> : null}
        {conversation && !conversation.canWrite ? (
          <ReadOnlyFooter conversation={conversation} setMuted={room.setMuted} />
        ) : null}
      </ScreenBody>
      <MessageMenu
        message={menuMessage}
        myUserId={viewerId}
        canWrite={conversation?.canWrite ?? false}
        onClose={() => setMenuMessage(null)}
        onReact={closing(commands.react)}
        onReply={closing(composer.replyTo)}
        onCopy={closing(({ body }: ChatMessage) => copyText(body).catch(() => undefined))}
        onEdit={closing(composer.edit)}
        onDelete={closing(commands.remove)}
      />
    </>
  );
}
