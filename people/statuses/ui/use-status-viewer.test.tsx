/*
 * Checks when the hook yields a viewer and what `openUser` answers, with the API, the screen's
 * focus and `StatusViewer` faked. `show` renders the hook afresh for each case.
 */
import { act, renderHook } from "@testing-library/react-native";

import { authorOf, fakeStatusApi, statusOf } from "../fake-statuses";
import { useStatusViewer } from "./use-status-viewer";

/**
 * Jest lifts `jest.mock` above this line and lets its factory use outside variables only if their
 * names begin with `mock`. Focus is read at each render, so a test changes it here and then
 * rerenders.
 */
const mockFocus = { focused: true };
jest.mock("expo-router", () => ({ useIsFocused: () => mockFocus.focused }));
jest.mock("./status-viewer", () => ({ StatusViewer: () => null }));

const ANNA = authorOf("анна", statusOf("1"));

function show() {
  const statusApi = fakeStatusApi();
  const { result, rerender } = renderHook(() =>
    useStatusViewer({ statusApi, viewerId: "я", onChanged: jest.fn() }),
  );
  return { statusApi, result, rerender };
}

afterEach(() => {
  mockFocus.focused = true;
});

test.each([
  ["has statuses", async () => ANNA, true],
  ["has none any more", async () => authorOf("анна"), false],
  ["can't be asked about", () => Promise.reject(new Error("no line")), false],
])("someone who %s", async (_case, answer, opened) => {
  const { statusApi, result } = show();
  statusApi.ofUser.mockImplementation(answer);
  await act(async () => expect(await result.current.openUser("анна")).toBe(opened));
  expect(result.current.viewer !== null).toBe(opened);
});

test("an answer that comes when the member is elsewhere opens nothing", async () => {
  const { statusApi, result, rerender } = show();
  let arrive = () => undefined as void;
  // Held back until `arrive` is called, so that focus can go first.
  statusApi.ofUser.mockReturnValue(new Promise((resolve) => (arrive = () => resolve(ANNA))));
  const asked = result.current.openUser("анна");
  mockFocus.focused = false;
  rerender({});
  await act(async () => {
    arrive();
    // True only says that there are statuses, not that they were opened.
    expect(await asked).toBe(true);
  });
  expect(result.current.viewer).toBeNull();
});

test("an author who isn't there opens nothing", () => {
  const { result } = show();
  // Index 1 lies past the end of a list of one.
  act(() => result.current.open([ANNA], 1));
  expect(result.current.viewer).toBeNull();
});
