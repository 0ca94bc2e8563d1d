import { act, fireEvent, render, screen } from "@testing-library/react-native";

import { authorOf, CLIP, fakeStatusApi, statusOf } from "../fake-statuses";
import { StatusViewer } from "./status-viewer";

import type { VideoClipProps } from "@/platform/video-clip";

const mockClip: { props?: VideoClipProps } = {};
jest.mock("@/platform/app-state");
jest.mock("@/platform/screen-reader", () => ({ useScreenReader: () => true }));
jest.mock("@/platform/system-bars", () => ({ SystemBars: () => null }));
jest.mock("@/platform/video-clip", () => ({
  VideoClip: (props: VideoClipProps) => {
    mockClip.props = props;
    return null;
  },
}));
jest.mock("react-native-safe-area-context", () => ({
  useSafeAreaInsets: () => ({ top: 0, right: 0, bottom: 0, left: 0 }),
}));

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("with a screen reader a clip plays, and the member goes on from it", async () => {
  const onClose = jest.fn();
  render(
    <StatusViewer
      authors={[authorOf("анна", statusOf("1", { media: CLIP, text: "Море" }), statusOf("2"))]}
      startAuthor={0}
      viewerId="я"
      statusApi={fakeStatusApi()}
      onClose={onClose}
      onChanged={jest.fn()}
    />,
  );
  await act(() => jest.advanceTimersByTimeAsync(1000));
  screen.getByRole("img", { name: "Море" });
  expect(mockClip.props?.playing).toBe(true);
  act(() => mockClip.props?.onEvent({ type: "ended" }));
  screen.getByLabelText("Статус 1 из 2");
  fireEvent.press(screen.getByRole("button", { name: "Следующий статус" }));
  await act(() => jest.advanceTimersByTimeAsync(60_000));
  screen.getByLabelText("Статус 2 из 2");
  fireEvent.press(screen.getByRole("button", { name: "Следующий статус" }));
  expect(onClose).toHaveBeenCalledTimes(1);
});
