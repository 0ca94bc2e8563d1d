/*
 * Renders the form controls of the profile and checks what they report to their owner. The
 * controls keep no answer of their own: a press only calls the callback, so each test that needs a
 * next state feeds it back with `rerender`. Presses that test the double-press guard carry time
 * stamps, and the expected calls are compared as whole lists, so an extra report fails the test
 * too.
 */
import { fireEvent, render, screen } from "@testing-library/react-native";

import { ChoiceChips } from "./choice-chips";
import { MultiChips } from "./multi-chips";
import { PortalFieldRow } from "./portal-field-row";
import { TagChips } from "./tag-chips";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

const OPTIONS = [
  { value: "a", label: "первый" },
  { value: "b", label: "второй" },
  { value: "c", label: "третий" },
];
const TAGS = ["йога", "музыка"].map((text) => ({ value: text, label: text }));

/**
 * The point is the same for every press, so two presses differ only in time.
 */
const fingerAt = (timeStamp: number) => ({ timeStamp, nativeEvent: { pageX: 100, pageY: 200 } });

const radio = (name: string) => screen.getByRole("radio", { name });
const box = (name: string) => screen.getByRole("checkbox", { name });

test("a choice is made, and taken back where it may be missing, but not by a double press", () => {
  // The clock is moved along with the event's time stamp, so that both tell the same time.
  const now = jest.spyOn(performance, "now").mockReturnValue(0);
  const onChange = jest.fn();
  const field = { label: "Дети", options: OPTIONS, onChange };
  const { rerender } = render(<ChoiceChips {...field} value={null} />);
  fireEvent.press(radio("второй"), fingerAt(0));
  rerender(<ChoiceChips {...field} value="b" />);
  expect(radio("второй")).toBeSelected();
  // Within the double-press window this press is dropped, though the chip is now selected and
  // would otherwise be taken back.
  fireEvent.press(radio("второй"), fingerAt(200));
  expect(onChange).toHaveBeenCalledTimes(1);
  // A press exactly DOUBLE_PRESS_MS after the first counts again and reports null.
  now.mockReturnValue(DOUBLE_PRESS_MS);
  fireEvent.press(radio("второй"), fingerAt(DOUBLE_PRESS_MS));
  now.mockReturnValue(2 * DOUBLE_PRESS_MS);
  // With `allowEmpty` false, pressing the selected chip reports its own value once more, not null.
  rerender(<ChoiceChips {...field} value="b" allowEmpty={false} />);
  fireEvent.press(radio("второй"), fingerAt(2 * DOUBLE_PRESS_MS));
  now.mockRestore();
  expect(onChange.mock.calls).toEqual([["b"], [null], ["b"]]);
});

// A new answer goes to the end whatever its place among the options: "a" after "b" gives ["b",
// "a"]. Taking "b" away leaves ["a"].
test("several answers keep the order in which they were given", () => {
  const onChange = jest.fn();
  const field = { label: "Принципы", options: OPTIONS, onChange };
  const { rerender } = render(<MultiChips {...field} values={["b"]} />);
  fireEvent.press(box("первый"));
  rerender(<MultiChips {...field} values={["b", "a"]} />);
  fireEvent.press(box("второй"));
  expect(onChange.mock.calls).toEqual([[["b", "a"]], [["a"]]]);
});

// A preset reports its own value, "йога", although " Йога" is what is stored. The member's own tag
// is reported exactly as stored, trailing space included. The owner therefore has to compare tags
// by their normalized form to find the entry.
test("a tag stored in another spelling is its preset, any other is the member's own", () => {
  const onToggle = jest.fn();
  const field = { label: "Интересы", options: [{ title: "Разное", options: TAGS }], onToggle };
  const { rerender } = render(<TagChips {...field} selected={[" Йога"]} />);
  expect(box("йога")).toBeChecked();
  expect(box("музыка")).not.toBeChecked();
  expect(screen.queryByText("Свои")).toBeNull();
  fireEvent.press(box("йога"));

  // Options may come as titled groups or, as here, as a flat list.
  rerender(<TagChips {...field} options={TAGS} selected={[" Йога", "Пчёлы "]} />);
  screen.getByText("Свои");
  fireEvent.press(screen.getByText("Пчёлы  ✕"));
  expect(onToggle.mock.calls).toEqual([["йога"], ["Пчёлы "]]);
});

test("a double press takes away one of the member's own tags, and not the next as well", () => {
  const onToggle = jest.fn();
  const field = { label: "Интересы", options: TAGS, onToggle };
  const { rerender } = render(<TagChips {...field} selected={["Песни 80-х", "Песни 90-х"]} />);
  fireEvent.press(box("Песни 80-х ✕"), fingerAt(10_000));
  rerender(<TagChips {...field} selected={["Песни 90-х"]} />);
  // After the first tag goes, the next one can stand under the same finger. The press 200 ms later
  // must not reach it, even though it is a different chip.
  fireEvent.press(box("Песни 90-х ✕"), fingerAt(10_200));
  expect(onToggle.mock.calls).toEqual([["Песни 80-х"]]);
});

test("a value edited elsewhere names the way there", () => {
  const onPress = jest.fn();
  const field = { label: "О себе", value: null, empty: "Не заполнено" };
  const { rerender } = render(<PortalFieldRow {...field} />);
  screen.getByText("Не заполнено");
  // Without an action the row is plain text. With one, the button's name joins the action and the
  // field, so that equal actions can be told apart by ear.
  expect(screen.queryByRole("button")).toBeNull();
  rerender(<PortalFieldRow {...field} action={{ label: "В профиле", onPress }} />);
  fireEvent.press(screen.getByRole("button", { name: "В профиле: О себе" }));
  expect(onPress).toHaveBeenCalledTimes(1);
});
