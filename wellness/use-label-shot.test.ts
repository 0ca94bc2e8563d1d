/*
 * Checks the label hook with a camera and an API whose promises the tests settle by hand. That
 * lets a test stop between the press, the photo and the server's answer, and look at the stage in
 * between.
 */
import { act, renderHook } from "@testing-library/react-native";

import { useLabelShot } from "./use-label-shot";

import { ApiError } from "@/shell/api/api-client";

/**
 * Jest lifts jest.mock above the imports and lets its factory use outer variables whose names
 * start with "mock".
 */
const mockApi = { request: jest.fn() };
jest.mock("@/shell/session/session-context", () => ({ useSession: () => ({ api: mockApi }) }));

/**
 * Assigned when takePicture is called, so shoot has to come before give in a test.
 */
let give: (picture: string) => void;
const takePicture = jest.fn(() => new Promise<string>((resolve) => (give = resolve)));

beforeEach(() => {
  jest.clearAllMocks();
  // Clearing forgets the recorded calls but keeps implementations, which takePicture needs; the
  // reset also drops answers queued for the request.
  mockApi.request.mockReset();
});

test("a photo that comes after its screen was left isn't sent", async () => {
  const { result, unmount } = renderHook(useLabelShot);
  act(() => result.current.shoot(takePicture));
  unmount();
  await act(async () => give("снимок"));
  expect(mockApi.request).not.toHaveBeenCalled();
});

test("one press takes one photo, and a refusal leads back to the camera with its reason", async () => {
  const { result } = renderHook(useLabelShot);
  act(() => result.current.shoot(takePicture));
  // The first photo is still pending here, so this press must be ignored.
  act(() => result.current.shoot(takePicture));
  expect(takePicture).toHaveBeenCalledTimes(1);
  expect(result.current.shooting).toBe(true);

  let refuse = (_error: Error) => {};
  mockApi.request.mockReturnValueOnce(new Promise((_, reject) => (refuse = reject)));
  await act(async () => give("снимок"));
  expect(result.current.stage.kind).toBe("reading");
  await act(async () => refuse(new ApiError(422, "Не вижу состава", null)));
  expect(result.current.stage).toEqual({ kind: "aim", message: "Не вижу состава" });
});
