import { createPagedListLoader } from "./paged-list-loader";

type Page = { items: string[]; next: number | null };
type Call = { cursor: number | null; answer: (page: Page) => Promise<void>; fail: () => Promise<void> };

const settle = () => new Promise<void>((resolve) => setImmediate(resolve));

function listWithCalls() {
  const calls: Call[] = [];
  const onPage = jest.fn();
  const list = createPagedListLoader<string, number, Page>({
    fetchPage: (cursor) =>
      new Promise((resolve, reject) => {
        calls.push({
          cursor,
          answer: (page) => (resolve(page), settle()),
          fail: () => (reject(new Error("offline")), settle()),
        });
      }),
    keyOf: (item) => item,
    describeError: (_error, page) => `${page} failed`,
    onPage,
  });
  const call = (index: number) => {
    const found = calls[index];
    if (!found) throw new Error(`Request ${index} was never sent`);
    return found;
  };
  return { list, calls, call, onPage };
}

const first = { pulled: false, clear: false };

async function loadedList() {
  const setup = listWithCalls();
  void setup.list.loadFirst(first);
  await setup.call(0).answer({ items: ["a", "b"], next: 2 });
  return setup;
}

test("adds what is new from a further page and takes its cursor", async () => {
  const { list, call } = await loadedList();
  void list.loadMore();
  void list.loadMore();
  expect(call(1).cursor).toBe(2);
  await call(1).answer({ items: ["b", "c", "c"], next: null });
  expect(list.get()).toMatchObject({ items: ["a", "b", "c"], next: null, running: null });
  void list.loadMore();
  expect(() => call(2)).toThrow();
});

test("no further page starts while a first page loads", async () => {
  const { list, calls } = await loadedList();
  void list.loadFirst(first);
  void list.loadMore();
  expect(calls.map(({ cursor }) => cursor)).toEqual([null, null]);
});

test("a refresh makes a further page on its way count for nothing", async () => {
  const { list, call, onPage } = await loadedList();
  void list.loadMore();
  void list.loadFirst({ pulled: true, clear: false });
  await call(1).answer({ items: ["old"], next: 9 });
  expect(list.get().items).toEqual(["a", "b"]);
  await call(2).answer({ items: ["new"], next: 5 });
  expect(list.get()).toMatchObject({ items: ["new"], next: 5 });
  expect(onPage).toHaveBeenCalledTimes(2);
});

test("only the last of several first pages counts, and a pull shows until then", async () => {
  const { list, call } = await loadedList();
  void list.loadFirst({ pulled: true, clear: false });
  void list.loadFirst(first);
  await call(1).answer({ items: ["late"], next: null });
  expect(list.get()).toMatchObject({ items: ["a", "b"], running: { pulled: true } });
  await call(2).answer({ items: ["latest"], next: null });
  expect(list.get()).toMatchObject({ items: ["latest"], running: null });
});

test("the end of the list never repeats a failed page, the button does", async () => {
  const { list, calls, call } = await loadedList();
  void list.loadMore();
  await call(1).fail();
  expect(list.get()).toMatchObject({ items: ["a", "b"], moreError: "more failed", error: null });
  void list.loadMore();
  expect(calls).toHaveLength(2);
  void list.retryMore();
  expect(call(2).cursor).toBe(2);
  expect(list.get().moreError).toBeNull();
});

test("a failed refresh keeps the list and goes on with the page it had cut off", async () => {
  const { list, call } = await loadedList();
  void list.loadMore();
  void list.loadFirst({ pulled: true, clear: false });
  await call(2).fail();
  expect(list.get()).toMatchObject({ items: ["a", "b"], error: "first failed" });
  expect(call(3).cursor).toBe(2);
  await call(3).answer({ items: ["c"], next: null });
  expect(list.get().items).toEqual(["a", "b", "c"]);
});

test("goes on by itself where the list keeps its length and so won't ask again", async () => {
  const { list, calls, call } = await loadedList();
  void list.loadMore();
  void list.loadFirst({ pulled: true, clear: false });
  await call(2).answer({ items: ["a", "b"], next: 2 });
  await call(3).answer({ items: ["a"], next: 3 });
  expect(call(4).cursor).toBe(3);
  await call(4).answer({ items: [], next: 3 });
  expect(calls).toHaveLength(5);
  expect(list.get()).toMatchObject({ items: ["a", "b"], next: null, running: null });
});

test("another list starts empty and ignores the answer for the former one", async () => {
  const { list, call } = await loadedList();
  void list.loadMore();
  void list.loadFirst({ pulled: false, clear: true });
  expect(list.get().items).toBeNull();
  await call(1).answer({ items: ["former"], next: null });
  await call(2).fail();
  expect(list.get()).toMatchObject({ items: null, error: "first failed", running: null });
});

test("changes apply to the items of the moment and survive a further page", async () => {
  const { list, call } = await loadedList();
  void list.loadMore();
  list.change((items) => items.filter((item) => item !== "a"));
  await call(1).answer({ items: ["c"], next: null });
  expect(list.get().items).toEqual(["b", "c"]);
});

test("a list at its end goes on once there may be more", async () => {
  const { list, calls, call } = await loadedList();
  list.reopen(1);
  void list.loadMore();
  expect(call(1).cursor).toBe(2);
  await call(1).answer({ items: ["c"], next: null });
  list.reopen(1);
  void list.loadMore();
  expect(calls.map(({ cursor }) => cursor)).toEqual([null, 2, 1]);
});
