import { act, fireEvent, render, screen } from "@testing-library/react-native";
import { useState } from "react";
import { AccessibilityInfo } from "react-native";
import "react-native-gesture-handler/jestSetup";

import { PhotoCarousel } from "./photo-carousel";

type Props = { count: number; first?: number; paused?: boolean };

function Gallery({ count, first = 0, paused }: Props) {
  const [index, setIndex] = useState(first);
  const photos = Array.from({ length: count }, (_, at) => ({ id: `${at}`, url: `https://portal/${at}.jpg` }));
  return (
    <PhotoCarousel {...{ photos, index, paused }} avatarUrl={null} name="Анна" onIndexChange={setIndex} />
  );
}

const place = () => screen.getByRole("slider").props["aria-label"];
const pass = (ms: number) => act(async () => jest.advanceTimersByTime(ms));
const turn = (actionName: "increment" | "decrement") =>
  fireEvent(screen.getByRole("slider"), "accessibilityAction", { nativeEvent: { actionName } });

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

it("turns by itself after ten seconds and then every five, ten again after a turn by hand", async () => {
  render(<Gallery count={3} />);
  await pass(9_999);
  expect(place()).toBe("Анна, фото 1 из 3");
  await pass(1);
  expect(place()).toBe("Анна, фото 2 из 3");
  await pass(5_000);
  expect(place()).toBe("Анна, фото 3 из 3");
  await pass(4_000);
  turn("increment");
  expect(place()).toBe("Анна, фото 1 из 3");
  await pass(9_999);
  expect(place()).toBe("Анна, фото 1 из 3");
  await pass(1);
  expect(place()).toBe("Анна, фото 2 из 3");
});

it("waits anew once it is no longer held", async () => {
  const { rerender } = render(<Gallery count={2} />);
  await pass(9_000);
  rerender(<Gallery count={2} paused />);
  await pass(60_000);
  rerender(<Gallery count={2} />);
  await pass(9_999);
  expect(place()).toBe("Анна, фото 1 из 2");
  await pass(1);
  expect(place()).toBe("Анна, фото 2 из 2");
});

it("never turns by itself under reduced motion, only by hand", async () => {
  jest.spyOn(AccessibilityInfo, "isReduceMotionEnabled").mockResolvedValue(true);
  render(<Gallery count={2} />);
  await pass(0);
  await pass(60_000);
  expect(place()).toBe("Анна, фото 1 из 2");
  turn("decrement");
  expect(place()).toBe("Анна, фото 2 из 2");
});

it("shows the last photo for an index beyond it, and leaves a single photo alone", async () => {
  render(<Gallery count={3} first={7} />);
  expect(place()).toBe("Анна, фото 3 из 3");
  screen.unmount();
  render(<Gallery count={1} />);
  await pass(60_000);
  expect(place()).toBe("Анна, фото 1 из 1");
  expect(screen.getByRole("slider").props.accessibilityActions).toBeUndefined();
});
