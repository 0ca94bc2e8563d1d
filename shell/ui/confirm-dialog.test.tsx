import { fireEvent, render, screen } from "@testing-library/react-native";
import { Modal } from "react-native";

import { ConfirmDialog } from "./confirm-dialog";

afterEach(() => jest.useRealTimers());

function show(busy: boolean) {
  const onConfirm = jest.fn();
  const onCancel = jest.fn();
  render(
    <ConfirmDialog
      visible
      title="Удалить статус?"
      message="Его больше никто не увидит."
      confirmLabel="Удалить"
      busy={busy}
      onConfirm={onConfirm}
      onCancel={onCancel}
    />,
  );
  return { onConfirm, onCancel };
}

test("each answer calls its own action", () => {
  const { onConfirm, onCancel } = show(false);
  fireEvent.press(screen.getByRole("button", { name: "Удалить" }));
  expect(onConfirm).toHaveBeenCalledTimes(1);
  expect(onCancel).not.toHaveBeenCalled();
  fireEvent.press(screen.getByRole("button", { name: "Отмена" }));
  expect(onCancel).toHaveBeenCalledTimes(1);
});

test("while busy the buttons are disabled, but the member can still back out", () => {
  jest.useFakeTimers();
  const { onConfirm, onCancel } = show(true);
  fireEvent.press(screen.getByRole("button", { name: "Удалить", busy: true, disabled: true }));
  fireEvent.press(screen.getByRole("button", { name: "Отмена", disabled: true }));
  expect(onConfirm).not.toHaveBeenCalled();
  expect(onCancel).not.toHaveBeenCalled();

  const backdrop = screen.getByLabelText("Закрыть", { includeHiddenElements: true });
  fireEvent.press(backdrop);
  fireEvent(screen.UNSAFE_getByType(Modal), "requestClose");
  expect(onCancel).toHaveBeenCalledTimes(2);
});
