import { act, renderHook } from "@testing-library/react-native";

import type { ProfileRecord } from "./profile-api";
import type { Profile } from "./use-profile";
import { useProfileForm } from "./use-profile-form";

jest.mock("./use-profile", () => ({}));
jest.mock("@/shell/ui/haptics", () => ({ confirmTap: jest.fn() }));
jest.mock("@/shell/alert", () => ({ showAlert: jest.fn() }));

const record: ProfileRecord = {
  id: "anna",
  email: "anna@portal.test",
  name: "Анна",
  spiritualName: null,
  displayName: null,
  avatarUrl: null,
  gender: null,
  spiritualStage: null,
  lineage: null,
  statusLine: null,
  about: null,
};

const profileWith = (update: Profile["api"]["update"], shown = record): Profile => ({
  api: { me: jest.fn(), update, uploadAvatar: jest.fn(), deleteAvatar: jest.fn() },
  record: shown,
  takePhoto: jest.fn(),
  takeFields: jest.fn(),
  describeFailure: String,
});

test("a letter that comes with the press of the button is not lost", async () => {
  jest.useFakeTimers();
  const update = jest.fn(async (_body: object) => record);
  const { result } = renderHook(() => useProfileForm(profileWith(update)));
  act(() => result.current.change({ about: "Пеку хле" }));
  await act(async () => {
    result.current.save();
    result.current.change({ about: "Пеку хлеб" });
    await jest.advanceTimersByTimeAsync(1000);
  });
  expect(update).toHaveBeenCalledWith({ about: "Пеку хле" });
  expect(result.current.form.about).toBe("Пеку хлеб");
  jest.useRealTimers();
});

test.each([
  ["are still to be saved", record, "Изменения ещё не сохранены."],
  ["have arrived after all", { ...record, about: "Пеку хлеб" }, null],
])("changes that failed after the screen had closed %s", async (_case, stored, error) => {
  let lose = () => {};
  const update = () =>
    new Promise<ProfileRecord>((_, fail) => (lose = () => fail(new TypeError("Network request failed"))));
  const { result, unmount } = renderHook(() => useProfileForm(profileWith(update)));
  act(() => result.current.change({ about: "Пеку хлеб" }));
  act(() => void result.current.save());
  unmount();
  await act(async () => lose());
  const next = renderHook(() => useProfileForm(profileWith(update, stored)));
  expect(next.result.current).toMatchObject({ error, form: { about: "Пеку хлеб" } });
});

test("an earlier save that ends late takes away nothing of a later one that waits", async () => {
  const ends: { arrive: () => void; fail: () => void }[] = [];
  const update = () =>
    new Promise<ProfileRecord>((resolve, reject) =>
      ends.push({
        arrive: () => resolve(record),
        fail: () => reject(new TypeError("Network request failed")),
      }),
    );
  const saveAndLeave = (about: string) => {
    const { result, unmount } = renderHook(() => useProfileForm(profileWith(update)));
    act(() => result.current.change({ about }));
    act(() => void result.current.save());
    unmount();
  };
  for (const about of ["Пеку", "Пеку хлеб", "Пеку пироги"]) saveAndLeave(about);
  await act(async () => ends[2]?.fail());
  await act(async () => ends[1]?.fail());
  await act(async () => ends[0]?.arrive());
  const { result } = renderHook(() => useProfileForm(profileWith(update)));
  expect(result.current.form.about).toBe("Пеку пироги");
});
