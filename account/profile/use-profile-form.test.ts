import { act, renderHook } from "@testing-library/react-native";

import type { ProfileRecord } from "./profile-api";
import type { Profile } from "./use-profile";
import { useProfileForm } from "./use-profile-form";

jest.mock("./use-profile", () => ({}));
jest.mock("@/shell/ui/haptics", () => ({ confirmTap: jest.fn() }));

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

test("a letter that comes with the press of the button is not lost", async () => {
  jest.useFakeTimers();
  const update = jest.fn(async (_body: object) => record);
  const profile: Profile = {
    api: { me: jest.fn(), update, uploadAvatar: jest.fn(), deleteAvatar: jest.fn() },
    record,
    takePhoto: jest.fn(),
    takeFields: jest.fn(),
    describeFailure: String,
  };
  const { result } = renderHook(() => useProfileForm(profile));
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
