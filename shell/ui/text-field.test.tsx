import { fireEvent, render, screen } from "@testing-library/react-native";
import { NavigationRouteContext } from "expo-router/react-navigation";
import type { ComponentProps } from "react";

import { TextField } from "./text-field";

import { isWorkUnfinished } from "@/shell/unfinished-work";

const field = (props: Partial<ComponentProps<typeof TextField>>) => (
  <NavigationRouteContext value={{ key: "form", name: "support/new" }}>
    <TextField aria-label="Вопрос" {...props} />
  </NavigationRouteContext>
);
const type = (text: string) =>
  fireEvent(screen.getByLabelText("Вопрос"), "change", { nativeEvent: { text } });

const isUnfinished = (screen = "form") => isWorkUnfinished(({ key }) => key === screen);

test("a screen with a text that was typed and not sent can't be closed without a loss", () => {
  const { rerender, unmount } = render(field({ value: "Из анкеты" }));
  expect(isUnfinished()).toBe(false);
  type("Не приходят письма");
  expect(isUnfinished()).toBe(true);
  expect(isUnfinished("another")).toBe(false);
  rerender(field({ value: "Не приходят письма", isKept: true }));
  expect(isUnfinished()).toBe(false);
  // Sent.
  rerender(field({ value: "" }));
  expect(isUnfinished()).toBe(false);
  rerender(field({ value: "Ещё вопрос" }));
  unmount();
  expect(isUnfinished()).toBe(false);
});

test("what is looked for may go", () => {
  render(field({ enterKeyHint: "search" }));
  type("Мария");
  expect(isUnfinished()).toBe(false);
});
