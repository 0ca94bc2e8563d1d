import { canCancel, canRespond, canWrite } from "./contact-requests";

test.each([
  ["incoming", "pending", "respond"],
  ["outgoing", "pending", "cancel"],
  ["incoming", "accepted", "write"],
  ["outgoing", "accepted", "write"],
  ["incoming", "declined", ""],
  ["outgoing", "cancelled", ""],
] as const)("an %s request that is %s offers to %s", (direction, status, offered) => {
  const request = { direction, status };
  const offers = [
    canRespond(request) && "respond",
    canCancel(request) && "cancel",
    canWrite(request) && "write",
  ];
  expect(offers.filter(Boolean).join()).toBe(offered);
});
