import { fireEvent, render, screen } from "@testing-library/react-native";
import { NavigationRouteContext } from "expo-router/react-navigation";

import { openDestination } from "./open-destination";

import { TextField } from "@/shell/ui/text-field";

test.each([
  { on: "people", typed: "Мария", moves: ["dismissTo", "navigate"] },
  { on: "support/new", typed: "", moves: ["dismissTo", "navigate"] },
  { on: "support/new", typed: "Не приходят письма", moves: ["push"] },
])("news of a tab, with «$typed» typed on $on: $moves", ({ on, typed, moves }) => {
  render(
    <NavigationRouteContext value={{ key: "one", name: on }}>
      <TextField aria-label="Поле" />
    </NavigationRouteContext>,
  );
  fireEvent(screen.getByLabelText("Поле"), "change", { nativeEvent: { text: typed } });
  const made: string[] = [];
  const move = (name: string) => () => void made.push(name);
  openDestination(
    { push: move("push"), navigate: move("navigate"), dismissTo: move("dismissTo"), canDismiss: () => true },
    { pathname: "/people" },
  );
  expect(made).toEqual(moves);
});
