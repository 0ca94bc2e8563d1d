import { act, render } from "@testing-library/react-native";

import { BottomSheet } from "./bottom-sheet";
import { ConfirmDialog } from "./confirm-dialog";
import { closeOverlays, openOverlays } from "./open-overlays";

jest.mock(
  "react-native-safe-area-context",
  () => require("react-native-safe-area-context/jest/mock").default,
);

test("what is open closes by one call, and the rest hears nothing of it", () => {
  const closed: string[] = [];
  const sheet = (name: string, visible: boolean) => (
    <BottomSheet visible={visible} onClose={() => closed.push(name)}>
      {null}
    </BottomSheet>
  );
  const { unmount } = render(
    <>
      {sheet("menu", true)}
      {sheet("hidden menu", false)}
      <ConfirmDialog
        visible
        title="Удалить?"
        message=""
        confirmLabel="Удалить"
        onConfirm={() => closed.push("confirmed")}
        onCancel={() => closed.push("question")}
      />
    </>,
  );
  expect(openOverlays.get()).toBe(2);
  act(closeOverlays);
  expect(closed).toEqual(["menu", "question"]);
  unmount();
  expect(openOverlays.get()).toBe(0);
  closeOverlays();
  expect(closed).toHaveLength(2);
});
