import assert from "node:assert/strict";

import type { Page } from "playwright-core";
import * as v from "valibot";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";
import type { TestApp } from "./test-app";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";
import { recommendationsPageSchema, type UnionCandidate } from "@/union/records";

const chip = (page: Page, name: RegExp) => page.getByRole("checkbox", { name });
const tiles = (page: Page) => page.getByRole("button", { name: / — совместимость \d+%/ });

const tileOf = (page: Page, { name }: UnionCandidate) =>
  tiles(page).filter({ hasText: new RegExp(`^\\d+%${name}(,|$)`) });

async function candidatesOf(app: TestApp, name: string): Promise<UnionCandidate[]> {
  const answer = await app.as(name, "GET", "/union/recommendations?pageSize=100");
  return v.parse(recommendationsPageSchema, answer).items.map(({ user }) => user);
}

async function passAll(app: TestApp, name: string, candidates: UnionCandidate[]): Promise<void> {
  for (const { id } of candidates) {
    await app.as(name, "POST", "/union/swipes", { toUserId: id, decision: "pass" });
  }
}

/** The deck opens by itself, over the grid. */
async function openGrid(page: Page): Promise<void> {
  await button(page, "Понятно").click();
  await button(page, "Закрыть колоду").click();
  await button(page, "Свайпами").waitFor();
}

browserTest("the feed shows who has the same goal, in tiles as large as the member likes", async (app) => {
  let anna = await app.openMember("anna", { path: "/union/recommendations" });
  await openGrid(anna);

  const business = chip(anna, /^Бизнес и проекты, анкет: \d+$/);
  const count = Number((await business.getAttribute("aria-label"))?.match(/\d+/));
  await business.click();
  await anna.getByText(`Найдено: ${count}`, { exact: true }).waitFor();
  assert.equal(await business.getAttribute("aria-checked"), "true");
  assert.equal(await button(anna, "Закрыть колоду").count(), 0);

  const tile = tiles(anna).nth(1);
  const width = async () => (await tile.boundingBox())?.width ?? 0;
  const former = await width();
  await button(anna, "Плотнее").click();
  await button(anna, "Крупнее").waitFor();
  assert((await width()) < former);

  const name = (await tile.getAttribute("aria-label"))?.replace(/ — .*/, "") ?? "";
  await tile.click();
  await anna.getByLabel(/^Анкета 2 из /).waitFor();
  await anna.getByText(name).filter({ visible: true }).first().waitFor();

  anna = await app.reopen(anna, "/union/recommendations");
  await button(anna, "Закрыть колоду").click();
  await button(anna, "Крупнее").waitFor();
});

browserTest("a further page that fails waits for the member", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/recommendations" });
  await openGrid(anna);
  app.expectErrors(/503/);
  await app.demo("/demo/rules", { path: "/union/recommendations?page=2", status: 503, times: 1 });
  await tiles(anna).first().hover();
  await anna.mouse.wheel(0, 5000);
  await anna.getByRole("alert").getByText("Сервер временно недоступен. Попробуйте позже.").waitFor();
  await button(anna, "Повторить").click();
  await button(anna, "Повторить").waitFor({ state: "detached" });
  await anna.mouse.wheel(0, -9000);
  await button(anna, "Свайпами").click();
  await anna.getByLabel(/^Анкета 1 из (48|51)$/).waitFor();
});

browserTest("who has seen everybody can look at them again", async (app) => {
  const others = await candidatesOf(app, "anna");
  await passAll(app, "anna", others);
  const anna = await app.openMember("anna", { path: "/union/recommendations?collection=near" });
  await anna.getByText("Подборка «Рядом».").waitFor();
  await anna.getByText("Сейчас подходящих анкет нет.").waitFor();
  await button(anna, "Сбросить фильтры").click();
  const showSeen = anna.getByRole("button", { name: /^Показать уже отсмотренных \(\d+\)$/ });
  const seen = Number((await showSeen.innerText()).match(/\d+/));
  assert(seen >= others.length);
  await showSeen.click();
  await openGrid(anna);
  await anna.getByText("Показаны и уже отсмотренные анкеты.").waitFor();
  await anna.getByText(`Найдено: ${seen}`, { exact: true }).waitFor();
  await tiles(anna)
    .and(anna.getByRole("button", { name: /вы пропускали эту анкету$/ }))
    .first()
    .waitFor();
});

browserTest(
  "before the deck ends it looks for newcomers; who was archived leaves the grid too",
  async (app) => {
    const [archived, passed, newcomer, ...others] = await candidatesOf(app, "anna");
    assert(archived && passed && newcomer);
    await passAll(app, "anna", others);
    await app.as("anna", "POST", `/union/archive/${newcomer.id}`);

    const anna = await app.openMember("anna", { path: "/union/recommendations" });
    await button(anna, "Понятно").click();
    await anna.getByLabel("Анкета 1 из 2").waitFor();
    await button(anna, "Убрать в архив").click();
    await anna.getByLabel("Анкета 1 из 1").waitFor();

    await app.as("anna", "DELETE", `/union/archive/${newcomer.id}`);
    // A press that comes sooner may have been meant for the card before.
    await anna.waitForTimeout(DOUBLE_PRESS_MS);
    await button(anna, "Пропустить").click();
    await anna.getByText(newcomer.name).filter({ visible: true }).first().waitFor();
    await button(anna, "Закрыть колоду").click();
    await tileOf(anna, newcomer).waitFor();
    assert.deepEqual([await tileOf(anna, passed).count(), await tileOf(anna, archived).count()], [1, 0]);
  },
);

browserTest("a deck that can't ask for more says so, and a new round brings everybody back", async (app) => {
  const [last, ...others] = await candidatesOf(app, "anna");
  assert(last);
  await passAll(app, "anna", others);
  const anna = await app.openMember("anna", { path: "/union/recommendations" });
  await button(anna, "Понятно").click();
  await anna.getByLabel("Анкета 1 из 1").waitFor();

  app.expectErrors(/503/);
  await app.demo("/demo/rules", { path: "/union/recommendations", status: 503, times: 1 });
  await button(anna, "Пропустить").click();
  await anna.getByRole("alert").getByText("Сервер временно недоступен. Попробуйте позже.").waitFor();
  await button(anna, "Повторить").click();
  await anna.getByRole("heading", { name: "Круг пройден" }).waitFor();
  await button(anna, "Показать заново").click();
  await anna.getByLabel(/^Анкета 1 из 24$/).waitFor();
});
