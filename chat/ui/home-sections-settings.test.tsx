/*
 * Runs the settings against the real store of sections, with a map in place of the phone's
 * storage. It follows a change both ways: from a switch to the storage, and from the store to a
 * switch.
 */
import { act, fireEvent, render, screen } from "@testing-library/react-native";

import { homeSectionsStore } from "../home-sections";
import { HomeSectionsSettings } from "./home-sections-settings";

const mockStored = new Map<string, string>();
jest.mock("@/platform/secure-storage", () => ({
  secureStorage: {
    getItem: async (key: string) => mockStored.get(key) ?? null,
    setItem: async (key: string, value: string) => void mockStored.set(key, value),
  },
}));

test("a switch for each section; it stores the choice and shows others' changes", async () => {
  render(<HomeSectionsSettings />);
  // Loading changes the store, so it is awaited inside act for the switches to be drawn anew.
  await act(async () => void (await homeSectionsStore.load()));
  const states = () =>
    screen
      .getAllByRole("switch")
      .map(({ props }) => [
        props["aria-label"] ?? props.accessibilityLabel,
        props.accessibilityState?.checked,
      ]);
  // Nothing is stored yet, so these are the defaults: the blog alone is off.
  expect(states()).toEqual([
    ["Быстрая конференция на главной", true],
    ["Статусы на главной", true],
    ["Блог-лента на главной", false],
  ]);
  await act(async () => fireEvent.press(screen.getByRole("switch", { name: "Блог-лента на главной" })));
  expect(states()[2]).toEqual(["Блог-лента на главной", true]);
  expect(mockStored.get("tk.homeSections")).toContain('"blog":true');
  // Set past the switch, as another screen would do it.
  await act(() => homeSectionsStore.set("blog", false));
  expect(states()[2]).toEqual(["Блог-лента на главной", false]);
});
