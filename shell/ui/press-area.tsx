import { NavigationContext } from "expo-router/react-navigation";
import { use, useEffect, useId, useRef } from "react";
// eslint-disable-next-line no-restricted-imports -- Here the guard is put around it.
import { Pressable, type PressableProps } from "react-native";

import { countsPress, startAnew, type Press } from "@/shell/second-press";

/** Everything that can be pressed is one of these, or the second half of a double press could hit it. */
export function PressArea(props: PressableProps) {
  const navigation = use(NavigationContext);
  const counted = useCounted(props, () => navigation?.isFocused() ?? true);
  const onLongPress = counted(props.onLongPress);
  return (
    <Pressable
      {...props}
      onPress={counted(props.onPress)}
      // Whoever holds something down means it. A browser takes the end for a press on whatever that has opened.
      onLongPress={
        onLongPress &&
        ((event) => {
          startAnew();
          onLongPress(event);
        })
      }
    />
  );
}

type PressCheck = (says: string, press: Omit<Press, "at"> & Partial<Press>) => boolean;

/** Tells whether a press, made just now unless it says when, is meant for this control. */
export function usePressCheck(isInFront = () => true): PressCheck {
  const id = useId();
  const since = useRef(Infinity);
  useEffect(() => {
    since.current = performance.now();
  }, []);
  return (says, press) =>
    countsPress(
      { id, says, since: since.current, isInFront: isInFront() },
      { at: performance.now(), ...press },
    );
}

const SAYS = ["aria-label", "aria-checked", "aria-selected", "aria-expanded"] as const;

/** A phone and a browser tell of a press in their own ways, and a test may tell nothing. */
type PressEvent = {
  timeStamp: number;
  nativeEvent: {
    pageX?: number;
    pageY?: number;
    timestamp?: number;
    pointerType?: string;
    /** How many clicks in a row a browser has counted; none for a key. */
    detail?: number;
  };
};

/** Without its figures: a speed or a number of minutes goes on, and each press still does the same. */
const whatItSays = (props: Pick<PressableProps, (typeof SAYS)[number]>) =>
  SAYS.map((name) => props[name])
    .join()
    .replace(/[\d.,]/g, "");

/** Has a control do only what the member meant it to do. */
export function useCounted(props: Pick<PressableProps, (typeof SAYS)[number]>, isInFront?: () => boolean) {
  const counts = usePressCheck(isInFront);
  return <Event extends PressEvent>(act: ((event: Event) => void) | null | undefined) =>
    act
      ? (event: Event) => {
          const press = pressOf(event);
          if (press === null || counts(whatItSays(props), press)) act(event);
        }
      : undefined;
}

/** Null for a key or a screen reader, which press what they name, wherever it lies. */
function pressOf(event: PressEvent | undefined): Press | null {
  const { pageX, pageY, timestamp, pointerType, detail } = event?.nativeEvent ?? {};
  // A mouse's double clicks are known to the system, at the pace that its owner has set.
  if (pointerType === "mouse" && detail === 1) startAnew();
  if (event === undefined || pageX === undefined || pageY === undefined || detail === 0) return null;
  return { pageX, pageY, at: timestamp ?? event.timeStamp };
}
