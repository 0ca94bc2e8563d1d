import { fireEvent, render, screen } from "@testing-library/react-native";
import "react-native-gesture-handler/jestSetup";

import { SeekBar } from "./seek-bar";

const seeks: number[] = [];

function step(action: "increment" | "decrement", positionSec: number, durationSec: number, disabled = false) {
  seeks.length = 0;
  const onSeek = (sec: number) => seeks.push(sec);
  render(<SeekBar {...{ positionSec, durationSec, disabled, onSeek }} />);
  const bar = screen.getByLabelText("Перемотка");
  fireEvent(bar, "accessibilityAction", { nativeEvent: { actionName: action } });
  return bar;
}

it.each([
  ["increment", 65, 3600, 75],
  ["increment", 3597, 3600, 3600],
  ["increment", 5, 0, 15],
  ["decrement", 7, 3600, 0],
] as const)("a screen reader's %s at %d of %d seeks to %d", (action, position, duration, target) => {
  step(action, position, duration);
  expect(seeks).toEqual([target]);
});

it("seeks nothing while it is disabled, and tells the place in words", () => {
  const bar = step("increment", 65, 3600, true);
  expect(seeks).toEqual([]);
  expect(bar).toBeDisabled();
  expect(bar).toHaveAccessibilityValue({ text: "1 мин 5 с из 1 ч 0 мин 0 с", max: 3600, now: 65 });
});
