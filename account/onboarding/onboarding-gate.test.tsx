import { act, renderHook } from "@testing-library/react-native";

import { shouldShowOnboarding, useOnboardingGate, type OnboardingGate } from "./onboarding-gate";
import { OnboardingGateProvider } from "./onboarding-gate-provider";

const owes = { gender: null, spiritualStage: null, answersKnown: true };
const owesStage = { ...owes, gender: "male" };
const owesGender = { ...owes, gender: "", spiritualStage: "seeker" as const };
const owesNothing = { ...owes, gender: "female", spiritualStage: "yogi" as const };
const unreadable = { ...owes, answersKnown: false };

test.each([
  { status: "signed", user: owes, dismissal: null, shown: true },
  { status: "signed", user: owesStage, dismissal: null, shown: true },
  { status: "signed", user: owesGender, dismissal: null, shown: true },
  { status: "signed", user: owesNothing, dismissal: null, shown: false },
  { status: "signed", user: unreadable, dismissal: null, shown: false },
  { status: "signed", user: null, dismissal: null, shown: false },
  { status: "signed", user: owes, dismissal: "deferred", shown: false },
  { status: "signed", user: owes, dismissal: "done", shown: false },
  { status: "guest", user: owes, dismissal: null, shown: false },
  { status: "loading", user: owes, dismissal: null, shown: false },
] as const)("shown to $status, $user, $dismissal: $shown", ({ shown, ...state }) => {
  expect(shouldShowOnboarding(state)).toBe(shown);
});

const mockSession = { status: "signed", user: owes as typeof owes | null };
jest.mock("@/shell/session/session-context", () => ({ useSession: () => ({ ...mockSession }) }));

function openGate() {
  const gate = renderHook(useOnboardingGate, { wrapper: OnboardingGateProvider });
  const become = (status: string, user: typeof owes | null) => {
    Object.assign(mockSession, { status, user });
    gate.rerender(undefined);
  };
  const call = (operation: (gate: OnboardingGate) => void) => act(() => operation(gate.result.current));
  become("signed", owes);
  return { become, call, visible: () => gate.result.current.visible };
}

test("a questionnaire put off stays away until the member signs in again", () => {
  const { become, call, visible } = openGate();
  expect(visible()).toBe(true);
  call((gate) => gate.defer());
  expect(visible()).toBe(false);
  become("guest", null);
  become("signed", owes);
  expect(visible()).toBe(true);
});

test("an answer that comes after the sign-out doesn't count for the next member", () => {
  const { become, call, visible } = openGate();
  become("guest", null);
  call((gate) => gate.complete());
  become("signed", owes);
  expect(visible()).toBe(true);
});
