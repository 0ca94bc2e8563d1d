import { act, fireEvent, render, screen } from "@testing-library/react-native";

import { UnionNav } from "./union-nav";

import { isRouteReady } from "@/shell/routes";

const mockReplace = jest.fn();
jest.mock("expo-router", () => ({
  router: { replace: (...path: unknown[]) => mockReplace(...path) },
  useIsFocused: () => true,
}));
jest.mock("@/shell/routes", () => ({ isRouteReady: jest.fn() }));

beforeEach(() => {
  jest.resetAllMocks();
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

test("leads to the sections that are ready, and tells how many likes wait", () => {
  jest.mocked(isRouteReady).mockImplementation((path) => path !== "/union/hidden");
  render(<UnionNav active="profile" incomingPending={120} />);
  act(() => jest.advanceTimersByTime(1000));
  expect(screen.getAllByRole("tab").map((tab) => tab.props.accessibilityLabel)).toEqual([
    "Анкеты",
    "Лайки, новых: 99+",
    "Связи",
    "Подборки",
    "Моя анкета",
  ]);
  fireEvent.press(screen.getByRole("tab", { selected: true }));
  expect(mockReplace).not.toHaveBeenCalled();
  fireEvent.press(screen.getByRole("tab", { name: "Связи" }));
  expect(mockReplace.mock.calls).toEqual([["/union/connections"]]);
});

test("a single section needs no strip", () => {
  jest.mocked(isRouteReady).mockImplementation((path) => path === "/union/profile");
  render(<UnionNav active="profile" />);
  expect(screen.queryAllByRole("tab")).toEqual([]);
});
