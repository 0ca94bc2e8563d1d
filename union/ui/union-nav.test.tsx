import { act, fireEvent, render, screen } from "@testing-library/react-native";

import { UnionNav } from "./union-nav";

const mockReplace = jest.fn();
jest.mock("expo-router", () => ({
  router: { replace: (...path: unknown[]) => mockReplace(...path) },
  useIsFocused: () => true,
}));

beforeEach(() => {
  jest.resetAllMocks();
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

test("leads to the other sections, and tells how many likes wait", () => {
  render(<UnionNav active="profile" incomingPending={120} />);
  act(() => jest.advanceTimersByTime(1000));
  expect(screen.getAllByRole("tab").map((tab) => tab.props.accessibilityLabel)).toEqual([
    "Анкеты",
    "Лайки, новых: 99+",
    "Связи",
    "Подборки",
    "Скрытые",
    "Моя анкета",
  ]);
  fireEvent.press(screen.getByRole("tab", { selected: true }));
  expect(mockReplace).not.toHaveBeenCalled();
  fireEvent.press(screen.getByRole("tab", { name: "Связи" }));
  expect(mockReplace.mock.calls).toEqual([["/union/connections"]]);
});
