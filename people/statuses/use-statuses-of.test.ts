/*
 * Checks which answer the hook keeps when loads fail, overtake each other or belong to another
 * person. Authors are compared by identity, so a kept one must be the very object that the API
 * gave.
 */
import { act, renderHook } from "@testing-library/react-native";

import { authorOf, fakeStatusApi, statusOf } from "./fake-statuses";
import type { StatusAuthor } from "./statuses-api";
import { useStatusesOf } from "./use-statuses-of";

const anna = authorOf("анна", statusOf("1"));

test.each([
  ["keep", anna],
  ["drop", null],
] as const)("after a failure to load them again: %s", async (afterFailure, expected) => {
  const statusApi = fakeStatusApi();
  statusApi.ofUser.mockResolvedValueOnce(anna).mockRejectedValueOnce(new Error("no line"));
  const { result } = renderHook(() => useStatusesOf(statusApi, "анна", { afterFailure }));
  // Lets the answer to the first load arrive before it is checked.
  await act(async () => undefined);
  expect(result.current.author).toBe(anna);
  await act(async () => result.current.reload());
  expect(result.current.author).toBe(expected);
});

test("an answer that was overtaken or is of someone else is dropped", async () => {
  const statusApi = fakeStatusApi();
  // Holds the resolvers in the order of asking: 0 is the first load, 1 the reload. Answering 1
  // before 0 makes the older answer arrive last.
  const answers: ((author: StatusAuthor) => void)[] = [];
  statusApi.ofUser.mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
  const { result, rerender } = renderHook(
    ({ id }: { id: string }) => useStatusesOf(statusApi, id, { afterFailure: "keep" }),
    { initialProps: { id: "анна" } },
  );
  await act(async () => result.current.reload());
  await act(async () => answers[1]?.(anna));
  await act(async () => answers[0]?.(authorOf("анна")));
  expect(result.current.author).toBe(anna);
  rerender({ id: "иван" });
  // Null at once, while the load for the new id is still open.
  expect(result.current.author).toBeNull();
});
