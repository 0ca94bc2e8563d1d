import { render, screen } from "@testing-library/react-native";
import { Dimensions, StyleSheet } from "react-native";

import { MessageText } from "./message-text";

const window = Dimensions.get("window");

afterAll(() => Dimensions.set({ window }));

test.each([
  [1, "изменено · 09:05 · прочитано", "absolute"],
  [2, "09:05", "absolute"],
  [2, "изменено · 09:05 · прочитано", undefined],
])("with letters of %d times their size, «%s» stands: %s", (fontScale, meta, position) => {
  Dimensions.set({ window: { ...window, fontScale } });
  render(<MessageText text="Да" deleted={false} meta={meta} />);
  expect(StyleSheet.flatten(screen.getByText(meta).props.style).position).toBe(position);
});
