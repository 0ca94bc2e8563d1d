import { render, screen } from "@testing-library/react-native";

import { CallOverlays } from "./call-overlays";

import type { ChatCallPhase } from "@/calls/call-context";
import { showAlert } from "@/shell/alert";

const mockCalls = { state: { phase: "idle" as ChatCallPhase, call: null }, screenVisible: false };
jest.mock("@/calls/call-context", () => ({ useChatCalls: () => mockCalls }));
jest.mock("@/group-calls/group-call-context", () => ({ useGroupCalls: () => null }));
jest.mock("@/shell/session/session-context", () => ({ useSession: () => ({ status: "guest" }) }));

test("news waits from the first ring on, also while the call's own screen is still to open", () => {
  showAlert({ title: "Новость" });
  const isToldWhile = (phase: ChatCallPhase, screenVisible = false) => {
    Object.assign(mockCalls, { state: { phase, call: null }, screenVisible });
    const { unmount } = render(<CallOverlays />);
    const isTold = screen.queryByText("Новость") !== null;
    unmount();
    return isTold;
  };
  expect(isToldWhile("incoming")).toBe(false);
  expect(isToldWhile("connecting")).toBe(false);
  expect(isToldWhile("active", true)).toBe(false);
  expect(isToldWhile("idle")).toBe(true);
});
