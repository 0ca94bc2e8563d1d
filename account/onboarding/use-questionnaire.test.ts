import { act, renderHook } from "@testing-library/react-native";

import { SUBMIT_LIMIT_MS } from "./onboarding-api";
import { DEFAULT_ANSWERS } from "./onboarding-model";
import { useQuestionnaire } from "./use-questionnaire";

import type { ApiRequest } from "@/shell/api/api-client";

const mockRequest = jest.fn<Promise<unknown>, [path: string, request: ApiRequest]>();
const mockReloadUser = jest.fn();
const mockComplete = jest.fn();
jest.mock("@/shell/session/session-context", () => ({
  useSession: () => ({
    api: { request: mockRequest },
    user: { gender: "female", spiritualStage: null },
    reloadUser: mockReloadUser,
  }),
}));
jest.mock("./onboarding-gate", () => ({
  useOnboardingGate: () => ({ complete: mockComplete }),
}));
jest.mock("@/shell/ui/haptics", () => ({ confirmTap: jest.fn() }));

const answersPath = "/self-identification/submit";
const sentPaths = () => mockRequest.mock.calls.map(([path]) => path);

function openLastStep() {
  const { result, unmount } = renderHook(useQuestionnaire);
  const press = (control: "forward" | "back") => act(async () => result.current[control]());
  return { questionnaire: () => result.current, press, unmount };
}

beforeEach(() => {
  jest.useFakeTimers();
  jest.resetAllMocks();
  mockReloadUser.mockResolvedValue(undefined);
});
afterEach(() => jest.useRealTimers());

test("sends the profile, then the answers, once, and lets the member in even if the reload fails", async () => {
  mockRequest.mockResolvedValue({});
  mockReloadUser.mockRejectedValue(new Error("offline"));
  const { press, questionnaire } = openLastStep();
  await press("forward");
  expect(questionnaire().step).toBe("Ваш путь");
  await act(async () => {
    questionnaire().forward();
    questionnaire().forward();
  });
  expect(mockRequest.mock.calls.map(([path, { method, body }]) => [method, path, body])).toEqual([
    ["PATCH", "/profile", { gender: "female" }],
    ["POST", answersPath, DEFAULT_ANSWERS],
  ]);
  expect(mockComplete).toHaveBeenCalledTimes(1);
  expect(questionnaire().submitting).toBe(true);
});

test("a stalled connection gives the controls back, and its late answer changes nothing", async () => {
  const { press, questionnaire } = openLastStep();
  await press("forward");
  let answerLate: (reply: unknown) => void = () => undefined;
  mockRequest.mockImplementation((_path, { signal }) =>
    signal?.aborted ? Promise.reject(new Error("Aborted")) : new Promise((resolve) => (answerLate = resolve)),
  );
  await press("forward");
  expect(questionnaire().submitting).toBe(true);
  await act(() => jest.advanceTimersByTimeAsync(SUBMIT_LIMIT_MS));
  expect(questionnaire()).toMatchObject({
    submitting: false,
    message: "Нет соединения с сервером.",
    step: "Ваш путь",
  });

  await act(async () => answerLate({}));
  expect(mockComplete).not.toHaveBeenCalled();
  expect(mockRequest.mock.calls.filter(([, { signal }]) => !signal?.aborted)).toEqual([]);

  mockRequest.mockReset().mockResolvedValue({});
  await press("forward");
  expect(sentPaths()).toEqual(["/profile", answersPath]);
  expect(mockComplete).toHaveBeenCalledTimes(1);
});

test("a stalled reload of the member doesn't hold the questionnaire", async () => {
  mockRequest.mockResolvedValue({});
  mockReloadUser.mockReturnValue(new Promise(() => undefined));
  const { press } = openLastStep();
  await press("forward");
  await press("forward");
  await act(() => jest.advanceTimersByTimeAsync(SUBMIT_LIMIT_MS));
  expect(mockComplete).toHaveBeenCalledTimes(1);
});

test("an answer that comes after the screen is gone lets nobody in", async () => {
  const { press, unmount } = openLastStep();
  await press("forward");
  let answer: (reply: unknown) => void = () => undefined;
  mockRequest.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  await press("forward");
  unmount();
  await act(async () => answer({}));
  expect(mockReloadUser).not.toHaveBeenCalled();
  expect(mockComplete).not.toHaveBeenCalled();
});
