import { act, fireEvent, render, screen } from "@testing-library/react-native";

import { showAlert } from "../alert";
import { AlertHost } from "./alert-host";
import { closeOverlays } from "./open-overlays";

const titles = () => screen.queryAllByText(/^(Новость|Вопрос)/).map(({ props }) => props.children);
const press = (name: string) => fireEvent.press(screen.getByRole("button", { name }));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("news comes one after the other and gives way to a call; what is asked for comes at once", () => {
  const confirmed = jest.fn();
  const { rerender } = render(<AlertHost />);
  const callOnTop = (isThere: boolean) => {
    rerender(<AlertHost newsWaits={isThere} />);
    // As for every call.
    if (isThere) act(closeOverlays);
  };

  act(() => ["Новость 1", "Новость 2", "Новость 3"].forEach((title) => showAlert({ title })));
  expect(titles()).toEqual(["Новость 1"]);
  press("OK");
  expect(titles()).toEqual(["Новость 2"]);

  callOnTop(true);
  expect(titles()).toEqual([]);
  act(() => showAlert({ title: "Вопрос", buttons: [{ text: "Да", onPress: confirmed }], isAskedFor: true }));
  expect(titles()).toEqual(["Вопрос"]);
  press("Да");
  expect(confirmed).toHaveBeenCalledTimes(1);
  expect(titles()).toEqual([]);

  callOnTop(false);
  expect(titles()).toEqual(["Новость 2"]);
  press("OK");
  expect(titles()).toEqual(["Новость 3"]);
  press("OK");
  expect(titles()).toEqual([]);
});
