import type { PropsWithChildren } from "react";
import { StyleSheet, type GestureResponderEvent } from "react-native";
import { SafeAreaProvider } from "react-native-safe-area-context";

import { CallProvider } from "@/calls/call-provider";
import { GroupCallProvider } from "@/group-calls/group-call-provider";
import { MediaPlayerProvider } from "@/media/media-player-provider";
import { GestureRoot } from "@/platform/gesture-root";
import { KeyboardProvider } from "@/platform/keyboard";
import { noteTouch } from "@/shell/second-press";
import { SessionProvider } from "@/shell/session/session-provider";
import { ChatStreamProvider } from "@/shell/stream/chat-stream-provider";
import { ThemeProvider } from "@/shell/ui/theme-provider";

export { RootStack } from "./root-stack";

function noteTouches({ nativeEvent }: GestureResponderEvent): void {
  // A browser's list is no array.
  Array.from(nativeEvent.changedTouches).forEach(noteTouch);
}

/** What the whole app reads, outermost first: each provider may read only those around it. */
export function RootProviders({ children }: PropsWithChildren) {
  return (
    <GestureRoot onTouchStart={noteTouches} onTouchEnd={noteTouches} style={styles.fill}>
      <SafeAreaProvider>
        <KeyboardProvider>
          <ThemeProvider>
            <SessionProvider>
              <ChatStreamProvider>
                <CallProvider>
                  <GroupCallProvider>
                    <MediaPlayerProvider>{children}</MediaPlayerProvider>
                  </GroupCallProvider>
                </CallProvider>
              </ChatStreamProvider>
            </SessionProvider>
          </ThemeProvider>
        </KeyboardProvider>
      </SafeAreaProvider>
    </GestureRoot>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
