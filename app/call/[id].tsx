import { useLocalSearchParams } from "expo-router";
import { useEffect } from "react";
import { Keyboard } from "react-native";

import { CallView } from "@/calls/ui/call-view";
import { useCallOfRoute } from "@/calls/use-call-of-route";

export default function CallScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const shown = useCallOfRoute(id);
  useEffect(() => Keyboard.dismiss(), []);
  return shown && <CallView key={id} {...shown} />;
}
