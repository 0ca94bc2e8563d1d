import { useLocalSearchParams } from "expo-router";
import { useEffect } from "react";
import { Keyboard } from "react-native";

import { useCallOfRoute } from "@/calls/use-call-of-route";
import { CallView } from "@/components/calls/call-view";

export default function CallScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const shown = useCallOfRoute(id);
  useEffect(() => Keyboard.dismiss(), []);
  return shown && <CallView key={id} {...shown} />;
}
