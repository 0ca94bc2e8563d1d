import { act, renderHook } from "@testing-library/react-native";

import type { UnionApi } from "../union-api";
import type { ProfileAutosave } from "./profile-autosave";
import { useProfileStatus } from "./use-profile-status";

/** The field over a portal that proposes "Люблю утро" after a second. */
function openField() {
  const saveStatus = jest.fn(async (_status: string | null) => undefined);
  const generateText = () =>
    new Promise<{ text: string }>((resolve) => setTimeout(resolve, 1000, { text: "Люблю утро" }));
  const field = renderHook(() =>
    useProfileStatus({
      autosave: { saveStatus } as Partial<ProfileAutosave> as ProfileAutosave,
      unionApi: { generateText } as Partial<UnionApi> as UnionApi,
      saved: "Пеку хлеб",
      onError: jest.fn(),
    }),
  );
  return { ...field, saveStatus };
}

const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("a proposal is saved and takes the place of the status", async () => {
  const { result, saveStatus } = openField();
  act(() => result.current.generate());
  await pass(1000);
  expect(saveStatus).toHaveBeenCalledWith("Люблю утро");
  expect(result.current.text).toBe("Люблю утро");
});

test("a proposal that comes too late isn't published", async () => {
  const writing = openField();
  act(() => writing.result.current.generate());
  act(() => writing.result.current.change("Пеку пироги"));
  await pass(1000);
  expect(writing.result.current.text).toBe("Пеку пироги");
  expect(writing.saveStatus).not.toHaveBeenCalled();

  const leaving = openField();
  act(() => leaving.result.current.generate());
  leaving.unmount();
  await pass(1000);
  expect(leaving.saveStatus).not.toHaveBeenCalled();
});
