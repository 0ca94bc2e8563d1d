import { act, renderHook } from "@testing-library/react-native";

import { cameraAccess, describeCameraAccess, useCameraAccess } from "./camera-access";

jest.mock("@/platform/app-state");
const { changeAppPhase } =
  jest.requireMock<typeof import("@/platform/__mocks__/app-state")>("@/platform/app-state");
const mockPhone = { granted: false, canAskAgain: false };
jest.mock("@/platform/camera", () => ({
  readCameraPermission: async () => ({ ...mockPhone }),
  requestCameraPermission: async () => ({ granted: true, canAskAgain: true }),
}));

test("a camera that was allowed in the system's settings is there when the member comes back", async () => {
  const { result } = renderHook(useCameraAccess);
  expect(result.current.access).toBe("ask");
  await act(async () => undefined);
  expect(result.current.access).toBe("blocked");
  await act(async () => changeAppPhase("background"));
  mockPhone.granted = true;
  await act(async () => changeAppPhase("active"));
  expect(result.current.access).toBe("granted");
});

test("what is asked for the camera fits what it is for", () => {
  expect(cameraAccess({ granted: false, canAskAgain: true })).toBe("ask");
  expect(describeCameraAccess("granted")).toBeNull();
  expect(describeCameraAccess("ask")?.body).toContain("снимок никуда не отправляется");
  expect(describeCameraAccess("ask", "label")?.body).toContain("уходит на сервер");
  expect(describeCameraAccess("blocked", "eye")?.action).toBe("Открыть настройки");
});
