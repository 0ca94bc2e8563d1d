import * as v from "valibot";

import { onCandidateNews } from "../candidate-news";
import { unionUserCardSchema, type UnionBlockList, type UnionUserCard } from "../records";
import { createCandidateActions, createCandidateCard } from "./candidate-actions";
import { candidateStep } from "./candidate-step";

import { ApiError } from "@/shell/api/api-client";

const REQUEST = { id: "r1", status: "pending", direction: "incoming" };
const cardWith = (connection: unknown): UnionUserCard =>
  v.parse(unionUserCardSchema, { user: { id: "ivan" }, profile: {}, compatibility: {}, connection });

const api = {
  userCard: jest.fn<Promise<UnionUserCard>, [string]>(),
  createConnection: jest.fn<Promise<void>, []>(),
  respond: jest.fn<Promise<void>, []>(),
  block: jest.fn<Promise<void>, [string]>(),
  blocks: jest.fn<Promise<UnionBlockList>, []>(),
};
const news = jest.fn();
const settle = () => jest.advanceTimersByTimeAsync(0);

async function openCard(connection: unknown = null) {
  api.userCard.mockResolvedValueOnce(cardWith(connection));
  const card = createCandidateCard(api, "ivan");
  await card.load();
  const actions = createCandidateActions(api, "ivan", card);
  const step = () => {
    const { data } = card.get();
    return data && candidateStep(data, false).kind;
  };
  return { card, actions, step };
}

function later() {
  let answer = () => {};
  const request = new Promise<void>((resolve) => {
    answer = resolve;
  });
  return { request, answer };
}

let stopListening: () => void;
beforeEach(() => {
  jest.resetAllMocks();
  jest.useFakeTimers();
  stopListening = onCandidateNews(news);
  for (const request of [api.createConnection, api.respond, api.block]) request.mockResolvedValue();
});
afterEach(() => {
  stopListening();
  jest.useRealTimers();
});

test.each([
  [null, "connect"],
  [{ ...REQUEST, status: "declined" }, "connect"],
  [{ ...REQUEST, status: "cancelled" }, "connect"],
  [{ ...REQUEST, status: "accepted" }, "write"],
  [REQUEST, "answer"],
  [{ ...REQUEST, direction: "outgoing" }, "waiting"],
])("a connection %j lets the viewer %s", (connection, kind) => {
  expect(candidateStep(cardWith(connection), false).kind).toBe(kind);
  expect(candidateStep(cardWith(connection), true).kind).toBe("own");
});

test("a block confirmed while a chat is being opened goes out afterwards, and the chat is not wanted any more", async () => {
  const { actions } = await openCard({ ...REQUEST, status: "accepted" });
  const conversation = later();
  const opened = jest.fn();
  void actions.write(async (wanted) => {
    await conversation.request;
    if (wanted()) opened();
  });
  actions.askToBlock();
  const left = jest.fn();
  void actions.block(left);
  await settle();
  expect(api.block).not.toHaveBeenCalled();
  expect(actions.get()).toMatchObject({ running: "write", asking: true, blocking: true });

  // A call may close the question.
  actions.stopAsking();
  conversation.answer();
  await settle();
  expect(opened).not.toHaveBeenCalled();
  expect(api.block.mock.calls).toEqual([["ivan"]]);
  expect(news.mock.calls).toEqual([[{ kind: "blocked", userId: "ivan" }]]);
  await settle();
  expect(left).toHaveBeenCalledTimes(1);

  void actions.connect();
  expect(api.createConnection).not.toHaveBeenCalled();
});

test("a failed block says so on the card and can be tried again", async () => {
  const { actions } = await openCard();
  const left = jest.fn();
  api.block.mockRejectedValueOnce(new ApiError(400, "Bad request", null));
  actions.askToBlock();
  const ended = actions.block(left);
  await settle();
  expect(await ended).toMatchObject({ report: "Не удалось заблокировать." });
  expect(actions.get()).toEqual({
    running: null,
    error: "Не удалось заблокировать.",
    asking: false,
    blocking: false,
  });
  expect(news).not.toHaveBeenCalled();

  void actions.block(left);
  await settle();
  expect(left).toHaveBeenCalledTimes(1);
});

test("an answered request shows at once and outlives a failed reload", async () => {
  const { card, actions, step } = await openCard(REQUEST);
  api.userCard.mockRejectedValueOnce(new ApiError(503, "", null));
  void actions.answer("r1", "decline");
  await settle();
  expect(step()).toBe("connect");
  expect(news.mock.calls).toEqual([
    [{ kind: "answered", userId: "ivan", requestId: "r1", answer: "decline" }],
  ]);

  api.userCard.mockRejectedValueOnce(new ApiError(404, "", null));
  void actions.connect();
  await settle();
  expect(card.get().error).toEqual({ kind: "unavailable" });
});

test("a failed request leaves the card as it is and tells why", async () => {
  const { actions, step } = await openCard();
  const reason = "Этот участник принимает запросы только от подтверждённых участников.";
  api.createConnection.mockRejectedValueOnce(new ApiError(403, reason, null));
  const ended = actions.connect();
  await settle();
  expect(actions.get().error).toBe(reason);
  expect(await ended).toMatchObject({ report: `Не удалось отправить запрос. ${reason}` });
  expect(step()).toBe("connect");
  expect(api.userCard).toHaveBeenCalledTimes(1);
});

test.each([
  ["cancelled", "connect", "На этот запрос уже ответили"],
  // By a like from the deck that was still on its way.
  ["accepted", "write", null],
])("an answer to a request that is %s by then shows what has become of it", async (status, next, error) => {
  const { actions, step } = await openCard(REQUEST);
  api.respond.mockRejectedValueOnce(new ApiError(409, "На этот запрос уже ответили", null));
  api.userCard.mockResolvedValue(cardWith({ ...REQUEST, status }));
  void actions.answer("r1", "accept");
  await settle();
  expect([step(), actions.get().error]).toEqual([next, error]);
});

describe("a change whose answer was lost", () => {
  const lost = new TypeError("Network request failed");

  test("is done when the portal has it", async () => {
    const { actions, step } = await openCard();
    api.createConnection.mockRejectedValueOnce(lost);
    api.userCard.mockResolvedValue(cardWith({ ...REQUEST, direction: "outgoing" }));
    void actions.connect();
    await settle();
    expect([step(), actions.get().error]).toEqual(["waiting", null]);

    api.block.mockRejectedValueOnce(lost);
    api.blocks.mockResolvedValueOnce({ blocked: [{ userId: "ivan", name: "Иван" }] } as UnionBlockList);
    const left = jest.fn();
    void actions.block(left);
    await settle();
    expect(left).toHaveBeenCalledTimes(1);
    expect(news.mock.calls).toEqual([
      [{ kind: "requested", userId: "ivan" }],
      [{ kind: "blocked", userId: "ivan" }],
    ]);
  });

  test("has failed when it hasn't, or can't be asked", async () => {
    const { actions, step } = await openCard(REQUEST);
    api.respond.mockRejectedValue(lost);
    api.userCard.mockResolvedValueOnce(cardWith(REQUEST)).mockRejectedValueOnce(lost);
    for (let tries = 0; tries < 2; tries += 1) {
      void actions.answer("r1", "accept");
      await settle();
      expect([step(), actions.get().error]).toEqual(["answer", "Нет соединения с сервером."]);
    }
    expect(news).not.toHaveBeenCalled();
  });
});
