import { Stack, useLocalSearchParams } from "expo-router";
import { useHeaderHeight } from "expo-router/react-navigation";
import { useState } from "react";
import { StyleSheet } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import type { ChatMessage } from "@/chat/records";
import { useChatRoom } from "@/chat/room/use-chat-room";
import { Composer } from "@/components/chat/composer";
import { MessageMenu } from "@/components/chat/message-menu";
import { ReadOnlyFooter } from "@/components/chat/read-only-footer";
import { RoomBody } from "@/components/chat/room-body";
import { RoomTitle } from "@/components/chat/room-title";
import { copyText } from "@/platform/clipboard";
import { useStore } from "@/shell/store";
import { longPressTap } from "@/shell/ui/haptics";
import { ChatKeyboardAvoidingView } from "@/shell/ui/keyboard";

export default function ChatRoomScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <ChatRoom key={id} conversationId={id} />;
}

function ChatRoom({ conversationId }: { conversationId: string }) {
  const parts = useChatRoom(conversationId);
  const { room, composer, commands, viewerId } = parts;
  const conversation = useStore(room.conversation);
  const headerHeight = useHeaderHeight();
  const { bottom } = useSafeAreaInsets();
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
          title: conversation?.title ?? "",
          headerTitle: () => <RoomTitle room={room} />,
          headerTitleAlign: "left",
          headerBackButtonDisplayMode: "minimal",
        }}
      />
      <ChatKeyboardAvoidingView keyboardVerticalOffset={headerHeight - bottom} style={styles.fill}>
        <RoomBody {...parts} onOpenMenu={openMenu} />
        {conversation?.canWrite ? <Composer {...parts} conversationId={conversationId} /> : null}
        {conversation && !conversation.canWrite ? (
          <ReadOnlyFooter conversation={conversation} setMuted={room.setMuted} />
        ) : null}
      </ChatKeyboardAvoidingView>
      <MessageMenu
        message={menuMessage}
        myUserId={viewerId}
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

const styles = StyleSheet.create({ fill: { flex: 1 } });
