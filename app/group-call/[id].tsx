import { useLocalSearchParams } from "expo-router";
import { useEffect } from "react";
import { Keyboard } from "react-native";

import { GroupCallView } from "@/group-calls/ui/group-call-view";
import { useGroupCallOfRoute } from "@/group-calls/use-group-call-of-route";

export default function GroupCallScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const shown = useGroupCallOfRoute(id);
  useEffect(() => Keyboard.dismiss(), []);
  return shown && <GroupCallView key={id} {...shown} />;
}
