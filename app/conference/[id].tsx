import { Stack, useLocalSearchParams } from "expo-router";

import { ConferencePanel } from "@/group-calls/conferences/ui/conference-panel";
import { SheetScreen } from "@/shell/ui/sheet-screen";

export default function ConferencePanelScreen() {
  const { id } = useLocalSearchParams();
  const conversationId = typeof id === "string" ? id : "";
  return (
    <>
      <Stack.Screen options={{ title: "Ссылка конференции" }} />
      <SheetScreen>
        <ConferencePanel key={conversationId} conversationId={conversationId} />
      </SheetScreen>
    </>
  );
}
