import { act, fireEvent, render, screen } from "@testing-library/react-native";

import { TicketReply } from "./ticket-reply";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

jest.useFakeTimers();

const field = () => screen.getByLabelText("Ответ в обращение");

/** The ticket's screen comes up anew, as after a tap on the news of an answer. */
function open(onSend: (body: string) => Promise<string | null>): void {
  render(<TicketReply ticketId="7" onSend={onSend} />);
}

test.each([
  { failure: null, left: "" },
  { failure: "Нет соединения", left: "Звука нет" },
])("a reply on its way is no unsent one; after $failure there is “$left”", async ({ failure, left }) => {
  let answer = (_failure: string | null) => {};
  open(() => new Promise((resolve) => (answer = resolve)));
  fireEvent.changeText(field(), "Звука нет");
  fireEvent.press(screen.getByRole("button", { name: "Отправить" }));

  open(async () => null);
  expect(field().props.value).toBe("");

  await act(async () => answer(failure));
  await act(() => jest.advanceTimersByTimeAsync(DOUBLE_PRESS_MS));
  open(async () => null);
  expect(field().props.value).toBe(left);
});
