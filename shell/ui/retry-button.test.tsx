import { fireEvent, render, screen } from "@testing-library/react-native";

import { RetryButton } from "./retry-button";

test("ignores presses while the repeat runs, and keeps its name", () => {
  const onPress = jest.fn();
  const { rerender } = render(<RetryButton onPress={onPress} />);
  fireEvent.press(screen.getByRole("button", { name: "Повторить", busy: false }));
  expect(onPress).toHaveBeenCalledTimes(1);

  rerender(<RetryButton onPress={onPress} busy />);
  expect(screen.queryByText("Повторить")).toBeNull();
  fireEvent.press(screen.getByRole("button", { name: "Повторить", busy: true, disabled: true }));
  expect(onPress).toHaveBeenCalledTimes(1);
});
