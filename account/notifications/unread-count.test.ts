import { decreaseUnreadCount, setUnreadCount, subscribeUnreadCount, unreadCount } from "./unread-count";

test.each([
  [2.9, 2],
  [-3, 0],
  [NaN, 0],
  [Infinity, 0],
  [undefined, 0],
  ["7", 0],
])("%p is kept as %p", (value, kept) => {
  setUnreadCount(5);
  setUnreadCount(value);
  expect(unreadCount()).toBe(kept);
});

test("tells of changes only, and never falls below none", () => {
  setUnreadCount(1);
  const listener = jest.fn();
  const unsubscribe = subscribeUnreadCount(listener);
  setUnreadCount(1);
  expect(listener).not.toHaveBeenCalled();
  decreaseUnreadCount();
  decreaseUnreadCount();
  expect(unreadCount()).toBe(0);
  expect(listener).toHaveBeenCalledTimes(1);
  unsubscribe();
  setUnreadCount(4);
  expect(listener).toHaveBeenCalledTimes(1);
});
