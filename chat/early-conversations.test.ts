import { askForConversations, forgetEarlyConversations, listConversations } from "./early-conversations";

import type { ApiClient } from "@/shell/api/api-client";

let answers: (() => unknown)[] = [];
let signIn = 1;
const request = jest.fn(async () => answers.shift()?.());
const member = { api: { request } as unknown as ApiClient, signInMark: () => signIn };
const list = (requestsCount: number) => () => ({ conversations: [], requestsCount });

beforeEach(() => {
  request.mockClear();
  answers = [list(1), list(2), list(3)];
});

test("the early answer is taken once", async () => {
  askForConversations(member);
  await expect(listConversations(member)).resolves.toMatchObject({ requestsCount: 1 });
  await expect(listConversations(member)).resolves.toMatchObject({ requestsCount: 2 });
});

test.each([
  ["another member", () => void (signIn += 1)],
  ["a list that may have changed", forgetEarlyConversations],
])("the early answer is not taken for %s", async (_case, happen) => {
  askForConversations(member);
  happen();
  await expect(listConversations(member)).resolves.toMatchObject({ requestsCount: 2 });
});

test("an early answer is not taken by whoever comes to the chats later", async () => {
  jest.useFakeTimers();
  askForConversations(member);
  await jest.advanceTimersByTimeAsync(5000);
  await expect(listConversations(member)).resolves.toMatchObject({ requestsCount: 2 });
  jest.useRealTimers();
});

test("an early request that failed is made again", async () => {
  answers.unshift(() => Promise.reject(new Error("offline")));
  askForConversations(member);
  await expect(listConversations(member)).resolves.toMatchObject({ requestsCount: 1 });
});

test("who has waited long for an early request that failed hears of it", async () => {
  jest.useFakeTimers();
  answers.unshift(() => new Promise((_, fail) => setTimeout(() => fail(new Error("offline")), 30_000)));
  askForConversations(member);
  const listed = expect(listConversations(member)).rejects.toThrow("offline");
  await jest.advanceTimersByTimeAsync(30_000);
  await listed;
  jest.useRealTimers();
});

test("an early request that failed before anyone waited for it is made again", async () => {
  jest.useFakeTimers();
  answers.unshift(() => Promise.reject(new Error("offline")));
  askForConversations(member);
  await jest.advanceTimersByTimeAsync(5000);
  await expect(listConversations(member)).resolves.toMatchObject({ requestsCount: 1 });
  jest.useRealTimers();
});
