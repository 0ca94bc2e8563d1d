import { createPersistedStore } from "./persisted-store";

type Write = { text: string; finish: () => void };

function openStore(stored: string | null, read = async () => stored) {
  const writes: Write[] = [];
  const getItem = jest.fn(read);
  const store = createPersistedStore<readonly string[]>({
    storage: {
      getItem,
      setItem: (_key, text) => new Promise((resolve) => writes.push({ text, finish: resolve })),
    },
    key: "list",
    initial: [],
    parse: (text) => (text ? text.split(",") : []),
    serialize: (list) => list.join(","),
  });
  return { store, writes, getItem };
}

const settle = async () => {
  for (let turn = 0; turn < 10; turn++) await Promise.resolve();
};

test("a change made before the stored value arrived is applied on top of it", async () => {
  const { store, getItem } = openStore("a,b");
  void store.update((list) => [...list, "c"]);
  void store.load();
  await settle();
  expect(store.get()).toEqual(["a", "b", "c"]);
  expect(getItem).toHaveBeenCalledTimes(1);
});

test("quick changes reach storage one after the other, though everyone hears of them at once", async () => {
  const { store, writes } = openStore(null);
  await store.load();
  void store.update((list) => [...list, "1"]);
  void store.update((list) => [...list, "2"]);
  await settle();
  expect(store.get()).toEqual(["1", "2"]);
  expect(writes.map((write) => write.text)).toEqual(["1"]);
  writes[0]?.finish();
  await settle();
  expect(writes.map((write) => write.text)).toEqual(["1", "1,2"]);
});

test.each([
  ["unreadable", () => Promise.reject(new Error("locked"))],
  ["silent", () => new Promise<never>(() => undefined)],
])("%s storage gives the first value, loaded, and is not read again", async (_case, read) => {
  jest.useFakeTimers();
  const { store, getItem } = openStore("a", read);
  const loaded = store.load();
  await jest.advanceTimersByTimeAsync(5000);
  jest.useRealTimers();
  await expect(loaded).resolves.toEqual([]);
  await store.load();
  expect(store.isLoaded()).toBe(true);
  expect(getItem).toHaveBeenCalledTimes(1);
});
