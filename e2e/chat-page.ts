import type { Page } from "playwright-core";

export const button = (page: Page, name: string) => page.getByRole("button", { name, exact: true });
export const field = (page: Page) => page.getByRole("textbox", { name: "Сообщение" });

/** A message on the screen; the screens beneath keep their texts. */
export const message = (page: Page, text: string) =>
  page.getByText(text, { exact: true }).filter({ visible: true }).last();

export async function write(page: Page, text: string): Promise<void> {
  await field(page).fill(text);
  await button(page, "Отправить").click();
}

/**
 * The fitting texts on the screen but for those being written, from top to bottom; the list draws its rows in any
 * order. A message ends in blanks, which keep room for its time.
 */
export async function shownTexts(page: Page, pattern: RegExp): Promise<string[]> {
  const found = await page
    .locator(":not(textarea)")
    .and(page.getByText(pattern))
    .evaluateAll((elements) =>
      elements.map((element) => {
        const { top, bottom } = element.getBoundingClientRect();
        return {
          text: element.textContent.trimEnd(),
          top,
          shown: element.checkVisibility({ visibilityProperty: true }) && bottom > 0 && top < innerHeight,
        };
      }),
    );
  return found
    .filter(({ shown }) => shown)
    .sort((one, other) => one.top - other.top)
    .map(({ text }) => text);
}

/** Waits until the screen shows exactly these, in this order. */
export async function expectTexts(page: Page, pattern: RegExp, expected: readonly string[]): Promise<void> {
  for (const startedAt = Date.now(); ; await page.waitForTimeout(100)) {
    const shown = await shownTexts(page, pattern);
    if (shown.join("\n") === expected.join("\n")) return;
    if (Date.now() - startedAt > 20_000) {
      throw new Error(`The screen shows [${shown.join(", ")}] instead of [${expected.join(", ")}]`);
    }
  }
}
