/*
 * Renders the hook in small components over a fake phone. Two overlapping calls share each switch,
 * so a screen that leaves late doesn't turn off what the other still holds.
 */
import { render } from "@testing-library/react-native";

import { useScreenInCall } from "./use-screen-in-call";

/**
 * The prefix "mock" is needed: jest lifts the factory below over the imports and refuses other
 * outer variables in it.
 */
const mockPhone = { screenOn: false, proximity: false };
jest.mock("@/platform/in-call-audio", () => ({
  setKeepScreenOn: (on: boolean) => void (mockPhone.screenOn = on),
  setProximitySensor: (on: boolean) => void (mockPhone.proximity = on),
}));

function CallScreen({ isVideo, inFront = true }: { isVideo: boolean; inFront?: boolean }) {
  useScreenInCall({ awake: inFront && isVideo, atTheEar: inFront && !isVideo });
  return null;
}

test("a call's screen that goes late takes nothing from the one that came meanwhile", () => {
  const first = render(<CallScreen isVideo />);
  const second = render(<CallScreen isVideo />);
  // Holders fall from 2 to 1 here, and the unmount lowers nothing further, as the effect has
  // already been cleaned up.
  first.rerender(<CallScreen isVideo inFront={false} />);
  first.unmount();
  expect(mockPhone).toEqual({ screenOn: true, proximity: false });
  second.rerender(<CallScreen isVideo={false} />);
  expect(mockPhone).toEqual({ screenOn: false, proximity: true });
  second.unmount();
  expect(mockPhone).toEqual({ screenOn: false, proximity: false });
});
