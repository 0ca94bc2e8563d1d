import { NavigationContext } from "expo-router/react-navigation";
import { use, useEffect, useId, useRef } from "react";
// eslint-disable-next-line no-restricted-imports -- Here the guard is put around it.
import { Pressable, type PressableProps } from "react-native";

import { countsPress } from "@/shell/second-press";

/** Everything that can be pressed is one of these, or the second half of a double press could hit it. */
export function PressArea(props: PressableProps) {
  return <Pressable {...props} onPress={useCountedPress(props)} />;
}

const SAYS = ["aria-label", "aria-checked", "aria-selected", "aria-expanded"] as const;

type Pressed<Event> = Pick<PressableProps, (typeof SAYS)[number]> & {
  onPress?: ((event: Event) => void) | null;
};

export function useCountedPress<Event extends { nativeEvent: { pageX: number; pageY: number } }>(
  props: Pressed<Event>,
): ((event: Event) => void) | undefined {
  const { onPress } = props;
  const place = useId();
  const since = useRef(Infinity);
  useEffect(() => {
    since.current = performance.now();
  }, []);
  const navigation = use(NavigationContext);
  if (!onPress) return undefined;
  return (event) => {
    // What it says tells what it does: another step's button may have taken its place in the tree as well.
    const id = [place, ...SAYS.map((name) => props[name])].join();
    const isInFront = navigation?.isFocused() ?? true;
    if (countsPress({ id, since: since.current, isInFront }, event?.nativeEvent)) onPress(event);
  };
}
