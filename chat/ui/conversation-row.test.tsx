/*
 * Checks what a conversation's row says, opens and ends with. The clock is fake and starts at a
 * fixed moment, so presence and stamps can be moved on by whole minutes. Rows are mostly found by
 * their spoken label, which ties the tests to what a screen reader gets.
 */
import { act, fireEvent, render, screen } from "@testing-library/react-native";

import { conversationOf, IVAN } from "../fake-records";
import type { ChatConversation } from "../records";
import { ConversationRow } from "./conversation-row";

/**
 * Two minutes before midnight. The companion was last seen at 23:53 and the last message came at
 * 23:57, so both changes, to offline and to yesterday, lie within two minutes.
 */
const now = new Date(2024, 2, 4, 23, 58);
const before = (minutes: number) => new Date(now.getTime() - minutes * 60_000).toISOString();

const ivan = conversationOf({
  companion: { ...IVAN, lastSeenAt: before(5) },
  lastMessageAt: before(1),
});
const ring = { total: 3, unseen: 2 };

beforeEach(() => jest.useFakeTimers({ now }));
afterEach(() => jest.useRealTimers());

const row = (name: string) => screen.getByRole("button", { name });

test("presence and the stamp follow the clock", () => {
  render(<ConversationRow conversation={ivan} onPress={jest.fn()} />);
  row("Иван, в сети, 23:57");
  // Now 23:59: last seen six minutes ago no longer counts as online, though five did.
  act(() => jest.advanceTimersByTime(60_000));
  row("Иван, 23:57");
  // Midnight: the message is three minutes old, but of another day.
  act(() => jest.advanceTimersByTime(60_000));
  row("Иван, вчера");
  screen.getByText("вчера");
});

test("an avatar with a ring opens the statuses, the rest of the row the conversation", () => {
  const [open, openStatuses] = [jest.fn(), jest.fn()];
  render(<ConversationRow conversation={ivan} onPress={open} ring={ring} onStatusesPress={openStatuses} />);
  fireEvent.press(screen.getByLabelText("Статусы: Иван, новых 2"));
  expect(open).not.toHaveBeenCalled();
  // The same statuses by the screen reader's way, as an action of the row itself.
  fireEvent(screen.getByLabelText(/^Иван/), "accessibilityAction", {
    nativeEvent: { actionName: "statuses" },
  });
  // One call from the press and one from the action, both with the companion's id; the
  // conversation's id goes to the other handler.
  expect(openStatuses.mock.calls).toEqual([["ivan"], ["ivan"]]);
  fireEvent.press(screen.getByLabelText(/^Иван/));
  expect(open).toHaveBeenCalledWith("c1");
});

// The group keeps the companion and a ring with counts, so its kind alone must rule the button
// out.
test.each<[string, Partial<ChatConversation>, typeof ring]>([
  ["without statuses", {}, { total: 0, unseen: 0 }],
  ["of a group", { kind: "group" }, ring],
])("the avatar %s is no button of its own", (_case, fields, counts) => {
  render(
    <ConversationRow
      conversation={{ ...ivan, ...fields }}
      onPress={jest.fn()}
      ring={counts}
      onStatusesPress={jest.fn()}
    />,
  );
  expect(screen.queryByLabelText(/^Статусы/)).toBeNull();
});

test.each<[string, Partial<ChatConversation>, string | null]>([
  ["a muted one without news", { muted: true }, "без звука"],
  ["a muted one with news", { muted: true, unreadCount: 150 }, "99+"],
  ["the muted official channel", { kind: "channel", muted: true, official: true }, null],
])("%s ends with %p", (_case, fields, end) => {
  render(<ConversationRow conversation={{ ...ivan, ...fields }} onPress={jest.fn()} />);
  // The pattern takes the whole text, so a stamp such as 23:57 doesn't match. Null means that
  // neither a count nor the label is there.
  expect(screen.queryByText(/^(без звука|\d+\+?)$/)?.props.children ?? null).toBe(end);
});
