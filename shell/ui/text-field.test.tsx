import { fireEvent, render, screen } from "@testing-library/react-native";
import { NavigationRouteContext } from "expo-router/react-navigation";
import type { ComponentProps } from "react";

import { TextField } from "./text-field";

import { isWorkUnfinishedAboveTabs, isWorkUnfinishedIn } from "@/shell/unfinished-work";

const field = (props: Partial<ComponentProps<typeof TextField>>, route = "support/new") => (
  <NavigationRouteContext value={{ key: "form", name: route }}>
    <TextField aria-label="Вопрос" {...props} />
  </NavigationRouteContext>
);
const type = (text: string) =>
  fireEvent(screen.getByLabelText("Вопрос"), "change", { nativeEvent: { text } });

test("a screen with a text that was typed and not sent can't be closed without a loss", () => {
  const { rerender, unmount } = render(field({ value: "Из анкеты" }));
  expect(isWorkUnfinishedIn(["form"])).toBe(false);
  type("Не приходят письма");
  expect(isWorkUnfinishedIn(["form"])).toBe(true);
  expect(isWorkUnfinishedIn(["another"])).toBe(false);
  expect(isWorkUnfinishedAboveTabs()).toBe(true);
  // Sent.
  rerender(field({ value: "" }));
  expect(isWorkUnfinishedIn(["form"])).toBe(false);
  rerender(field({ value: "Ещё вопрос" }));
  unmount();
  expect(isWorkUnfinishedIn(["form"])).toBe(false);
});

test("what is looked for may go, and the tabs stay open beneath all", () => {
  const { rerender } = render(field({ enterKeyHint: "search" }));
  type("Мария");
  expect(isWorkUnfinishedAboveTabs()).toBe(false);
  rerender(field({}, "people"));
  expect(isWorkUnfinishedAboveTabs()).toBe(false);
});
