/*
 * Checks with fake timers that a toast's time starts anew with each nonce, and that a toast taken
 * away early never reports its end.
 */
import { act, render, screen } from "@testing-library/react-native";

import { DeckToast } from "./deck-toast";

const SENT = { message: "Запрос отправлен", celebrate: false, reduceMotion: false };
const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("each toast has its whole time, also when it says the same again", async () => {
  const onDone = jest.fn();
  const { rerender } = render(<DeckToast {...SENT} nonce={1} onDone={onDone} />);
  await pass(2000);
  rerender(<DeckToast {...SENT} nonce={2} onDone={onDone} />);
  // By now 4000 ms have gone by, but only 2000 of them belong to the second toast.
  await pass(2000);
  expect(onDone).not.toHaveBeenCalled();
  screen.getByText("Запрос отправлен");
  await pass(200);
  expect(onDone).toHaveBeenCalledTimes(1);

  // The third toast goes before its time, so its timer must be cleared and the count stay at one.
  rerender(<DeckToast {...SENT} nonce={3} onDone={onDone} />);
  rerender(<DeckToast {...SENT} message={null} nonce={3} onDone={onDone} />);
  await pass(3000);
  expect(onDone).toHaveBeenCalledTimes(1);
  expect(screen.toJSON()).toBeNull();
});
