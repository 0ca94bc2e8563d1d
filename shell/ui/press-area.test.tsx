import { fireEvent, render, screen } from "@testing-library/react-native";

import { PressArea } from "./press-area";

const place = { pageX: 100, pageY: 200 };

test.each([
  { what: "a phone's finger", nativeEvent: { ...place, timestamp: 1200 }, pressed: ["Удалить"] },
  {
    what: "a browser's finger",
    nativeEvent: { ...place, pointerType: "touch", detail: 1 },
    pressed: ["Удалить"],
  },
  {
    what: "a mouse's double click",
    nativeEvent: { ...place, pointerType: "mouse", detail: 2 },
    pressed: ["Удалить"],
  },
  {
    what: "a mouse's next click",
    nativeEvent: { ...place, pointerType: "mouse", detail: 1 },
    pressed: ["Удалить", "Да"],
  },
  { what: "a key", nativeEvent: { pageX: 0, pageY: 0, detail: 0 }, pressed: ["Удалить", "Да"] },
  { what: "a phone's screen reader", nativeEvent: {}, pressed: ["Удалить", "Да"] },
])("$what on what has taken the place of the first press: $pressed", ({ nativeEvent, pressed }) => {
  const onPress = jest.fn();
  const { rerender } = render(<PressArea aria-label="Удалить" onPress={() => onPress("Удалить")} />);
  fireEvent.press(screen.getByLabelText("Удалить"), {
    timeStamp: 1000,
    nativeEvent: { ...place, pointerType: "mouse", detail: 1 },
  });
  rerender(<PressArea aria-label="Да" onPress={() => onPress("Да")} />);
  fireEvent.press(screen.getByLabelText("Да"), { timeStamp: 1200, nativeEvent });
  expect(onPress.mock.calls.flat()).toEqual(pressed);
});

test("each press on a control that goes on step by step counts", () => {
  const onPress = jest.fn();
  const chip = (speed: number) => <PressArea aria-label={`Скорость ${speed}×`} onPress={onPress} />;
  const { rerender } = render(chip(1));
  const press = (timestamp: number) =>
    fireEvent.press(screen.getByLabelText(/^Скорость/), {
      nativeEvent: { pageX: 300, pageY: 200, timestamp },
    });
  press(1000);
  rerender(chip(1.5));
  press(1200);
  expect(onPress).toHaveBeenCalledTimes(2);
});
