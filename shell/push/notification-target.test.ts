import {
  inboxDestination,
  pushDestination,
  resolveNotificationTarget,
  type NotificationTarget,
} from "./notification-target";

const inbox: NotificationTarget = { kind: "inbox" };
const people: NotificationTarget = { kind: "people" };

const cases: [url: unknown, target: NotificationTarget, pathname: string, params?: Record<string, string>][] =
  [
    [undefined, inbox, "/notifications"],
    ["", inbox, "/notifications"],
    ["https://talinkora.ru/chat/42", inbox, "/notifications"],
    ["/notifications/7", inbox, "/notifications"],
    ["/chat/requests", { kind: "chat-requests" }, "/chat/requests"],
    ["/chat/with/7", { kind: "person", userId: "7" }, "/people/[id]", { id: "7" }],
    ["/chat/with", people, "/people"],
    ["/chat", inbox, "/notifications"],
    ["/chat/new", inbox, "/notifications"],
    ["/chat/people", inbox, "/notifications"],
    ["/chat/appearance", inbox, "/notifications"],
    ["/chat/%E0%A4", inbox, "/notifications"],
    [" /chat/abc%20d?x=1#m ", { kind: "chat", conversationId: "abc d" }, "/chat/[id]", { id: "abc d" }],
    ["/contacts/requests", people, "/people"],
    ["/contacts/users/7", { kind: "person", userId: "7" }, "/people/[id]", { id: "7" }],
    ["/people", people, "/people"],
    ["/people/7", { kind: "person", userId: "7" }, "/people/[id]", { id: "7" }],
    ["/support", { kind: "support", ticketId: null }, "/support"],
    ["/support/12", { kind: "support", ticketId: "12" }, "/support/[id]", { id: "12" }],
    [
      "/wellness/products/4600000000000",
      { kind: "wellness-product", barcode: "4600000000000" },
      "/wellness/result/[barcode]",
      { barcode: "4600000000000" },
    ],
    ["/wellness/history", { kind: "wellness-history" }, "/wellness/history"],
    ["/union/likes", { kind: "union", section: "likes" }, "/union/likes"],
    ["/union/users", { kind: "union", section: "entry" }, "/union"],
    ["/union/anything", { kind: "union", section: "entry" }, "/union"],
    ["/union/users/7", { kind: "union-user", userId: "7" }, "/union/users/[id]", { id: "7" }],
    ["/app/", { kind: "app-update" }, "/services"],
    ["/astro/chart", { kind: "astro-today" }, "/astro/today"],
    ["/communities/5", { kind: "community", communityId: "5" }, "/communities/[id]", { id: "5" }],
  ];

test.each(cases.map(([url, target, pathname, params]) => ({ url, target, pathname, params })))(
  "$url is $target and opens $pathname",
  ({ url, target, pathname, params }) => {
    const destination = params ? { kind: "route", pathname, params } : { kind: "route", pathname };
    expect(resolveNotificationTarget(url)).toEqual(target);
    expect(pushDestination(url)).toEqual(destination);
    expect(inboxDestination(url)).toEqual(destination);
  },
);

test.each([
  "/blog/posts/5?x=1#c",
  "/support/track",
  "/wellness/products/1234567",
  "/wellness/products/%34600000000000",
  "/union/admin",
  "/union/chats/4",
  "/app/versions",
  "/astro/chart/7",
  "/communities",
  "/work/join/a.b",
  "/work/join/x/",
])("%s has no screen: a push opens the inbox, the inbox the site", (path) => {
  expect(resolveNotificationTarget(` ${path} `)).toEqual({ kind: "site", path });
  expect(pushDestination(path)).toEqual({ kind: "route", pathname: "/notifications" });
  expect(inboxDestination(path)).toEqual({ kind: "site", path });
});

test("a work invitation opens its screen from anywhere", () => {
  const invitation = { kind: "route", pathname: "/work/join/[token]", params: { token: "AbC_-9" } };
  expect(pushDestination(" /work/join/AbC_-9")).toEqual(invitation);
  expect(inboxDestination("/work/join/AbC_-9")).toEqual(invitation);
});
