/*
 * Checks that callBusy follows the phone's own connections. The native modules are replaced, and
 * one fake phone holds the connection states and the listener by which the provider hears of a
 * change.
 */
import { act, render, screen } from "@testing-library/react-native";
import { Text } from "react-native";

import { useMediaPlayer } from "./media-player-context";
import { MediaPlayerProvider } from "./media-player-provider";

/**
 * Jest lifts the mock factories above the imports and lets them reach outside variables only when
 * the names begin with "mock".
 */
const mockPhone = { states: [] as string[], tell: (): void => undefined };
jest.mock("@/platform/calls-native", () => ({
  listNativeConnections: () => mockPhone.states.map((state) => ({ callId: state, state, ageMs: 0 })),
  subscribeToNativeConnections(listener: () => void) {
    mockPhone.tell = listener;
    return () => undefined;
  },
}));
jest.mock("@/platform/audio-mode", () => ({}));
jest.mock("@/platform/audio-player", () => ({}));
jest.mock("@/platform/local-notifications", () => ({}));
jest.mock("@/shell/session/session-context", () => ({ useSession: () => ({ status: "signed" }) }));

const Shown = () => <Text>{useMediaPlayer()?.callBusy ? "waits" : "may play"}</Text>;

test("music waits from the first ring outside the app on, of which the app itself may know nothing", () => {
  render(<Shown />, { wrapper: MediaPlayerProvider });
  // The states are set before the listener is told, since the store reads its snapshot anew on
  // that signal.
  const seen = [["ringing"], ["answered"], ["active"], []].map((states) => {
    act(() => {
      mockPhone.states = states;
      mockPhone.tell();
    });
    return screen.queryByText("waits") !== null;
  });
  // A call under way is the app's own business.
  expect(seen).toEqual([true, true, false, false]);
});
