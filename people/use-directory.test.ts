/*
 * Follows the people directory through paging, searching, retrying and clearing, judged by the
 * requests it sends and the list it keeps. Every test starts with `openDirectory`, which answers
 * the first page and uses up its request, so later checks see only what the test itself caused.
 * The checks of `asked` therefore depend on their order.
 */
import { act, renderHook } from "@testing-library/react-native";

import { useDirectory } from "./use-directory";

const mockRequest = jest.fn<Promise<unknown>, [path: string]>();
const mockApi = { request: mockRequest };
jest.mock("@/shell/session/session-context", () => ({ useSession: () => ({ api: mockApi }) }));

const person = (userId: string) => ({ userId, name: userId });
const page = (number: number, hasMore: boolean, ...ids: string[]) => ({
  items: ids.map(person),
  page: number,
  hasMore,
});
/**
 * Writes each request as search text plus page number: a search for "ве" without a page reads
 * "ве1", a plain second page "2". `splice(0)` empties the log, so each call reports only the
 * requests since the last one.
 */
const asked = () =>
  mockRequest.mock.calls.splice(0).map(([path]) => {
    const query = new URLSearchParams(path.split("?")[1]);
    return `${query.get("q") ?? ""}${query.get("page") ?? 1}`;
  });

async function openDirectory() {
  mockRequest.mockResolvedValueOnce(page(1, true, "anna", "ivan"));
  const { result } = renderHook(useDirectory);
  // An empty async `act` gives the first answer time to reach the hook.
  await act(async () => undefined);
  expect(asked()).toEqual(["1"]);
  return {
    // Read through functions, because `result.current` is replaced on each render and a saved copy
    // would go stale.
    directory: () => result.current,
    shown: () => result.current.people?.map(({ userId }) => userId),
    do: (action: (directory: ReturnType<typeof useDirectory>) => void) =>
      act(async () => action(result.current)),
  };
}

beforeEach(() => jest.resetAllMocks());

test("the list goes on under the search that it was found for, without repeats", async () => {
  const screen = await openDirectory();
  // "ivan" is on both pages, yet appears once in the list below.
  mockRequest.mockResolvedValueOnce(page(2, true, "ivan", "vera"));
  await screen.do(({ loadMore }) => loadMore());
  expect(asked()).toEqual(["2"]);
  expect(screen.shown()).toEqual(["anna", "ivan", "vera"]);

  // The text is changed but not searched for, so the list still belongs to the former search and
  // must not go on under the new text.
  await screen.do(({ text, loadMore }) => {
    text.set("ве");
    loadMore();
  });
  expect(asked()).toEqual([]);

  mockRequest.mockRejectedValueOnce(new Error(""));
  await screen.do(({ search }) => search());
  expect(asked()).toEqual(["ве1"]);
  // A failed search leaves `foundFor` at the search that the shown people came from.
  expect(screen.directory()).toMatchObject({ error: "Не удалось выполнить поиск", foundFor: "" });
  await screen.do(({ loadMore }) => loadMore());
  expect(asked()).toEqual([]);
});

test("the button under the former results doesn't go on with another search", async () => {
  const screen = await openDirectory();
  // From here on each request fails, so both the second page and the search leave something to
  // retry.
  mockRequest.mockRejectedValue(new Error(""));
  await screen.do(({ loadMore }) => loadMore());
  await screen.do(({ text, search }) => {
    text.set("ве");
    search();
  });
  expect(asked()).toEqual(["2", "ве1"]);
  // Repeats the failed search from its first page, not the second page that failed before it.
  await screen.do(({ retryMore }) => retryMore());
  expect(asked()).toEqual(["ве1"]);
});

test("a search is asked for once, and again only on purpose", async () => {
  const screen = await openDirectory();
  mockRequest.mockResolvedValue(page(1, false, "vera"));
  // Setting the text and searching in one go leads to one request, not two.
  await screen.do(({ text, search }) => {
    text.set("вера ");
    search();
  });
  expect(asked()).toEqual(["вера1"]);
  // The request carries the trimmed text, while `foundFor` keeps the text as typed, with its
  // trailing space.
  expect(screen.directory()).toMatchObject({ foundFor: "вера ", loading: false });
  // Searching again for the same text does ask again, and so does a refresh.
  await screen.do(({ search }) => search());
  expect(asked()).toEqual(["вера1"]);
  await screen.do(({ refresh }) => refresh());
  expect(asked()).toEqual(["вера1"]);
  // Clearing empties the field and at once asks for the first page without a search.
  await screen.do(({ clear }) => clear());
  expect(asked()).toEqual(["1"]);
  expect(screen.directory().text.get()).toBe("");
});
