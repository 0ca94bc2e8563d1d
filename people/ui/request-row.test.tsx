/*
 * Checks that the time shown on a request row follows the clock while the row stays mounted,
 * without new props.
 */
import { act, render, screen } from "@testing-library/react-native";

import type { ContactRequest } from "../people-api";
import { RequestRow } from "./request-row";

/**
 * Created on 3 March 2026 at 21:05, as months count from zero. The date is built in local time, so
 * "21:05" holds in any time zone.
 */
const request: ContactRequest = {
  id: "1",
  direction: "incoming",
  status: "pending",
  user: { userId: "maria", name: "Мария", avatarUrl: null, headline: null, city: null },
  message: null,
  createdAt: new Date(2026, 2, 3, 21, 5).toISOString(),
  respondedAt: null,
  contacts: null,
};

test("a request of yesterday doesn't read as today's on a screen left open overnight", () => {
  jest.useFakeTimers({ now: new Date(2026, 2, 3, 22) });
  const actions = { onRespond: jest.fn(), onCancel: jest.fn(), onWrite: jest.fn() };
  render(<RequestRow request={request} busyAction={null} error={null} {...actions} />);
  screen.getByText("21:05");
  jest.setSystemTime(new Date(2026, 2, 4, 8));
  // Moving the system clock fires no timers. Running a minute of them inside `act` gives the row
  // its chance to render again.
  act(() => jest.advanceTimersByTime(60_000));
  screen.getByText("вчера");
  jest.useRealTimers();
});
