import { act, render } from "@testing-library/react-native";
import { createRef } from "react";

import { type CameraHandle, CameraPreview } from "./camera";

const mockTake = jest.fn();
const mockSteps: string[] = [];
let mockReady: () => void = () => undefined;
let mockZoom = 0;
jest.mock("expo-camera", () => {
  const { Component } = jest.requireActual<typeof import("react")>("react");
  class CameraView extends Component<{ onCameraReady: () => void; zoom: number }> {
    takePictureAsync = mockTake;
    getAvailablePictureSizesAsync = async () => ["4000x3000", "1920x1080", "1600x720", "1280x960"];
    componentDidMount() {
      mockSteps.push("on");
    }
    componentWillUnmount() {
      mockSteps.push("off");
    }
    render() {
      mockZoom = this.props.zoom;
      mockReady = this.props.onCameraReady;
      return null;
    }
  }
  return { CameraView };
});
const mockScaled = jest.fn();
jest.mock("expo-image-manipulator", () => ({
  SaveFormat: { JPEG: "jpeg" },
  ImageManipulator: {
    manipulate: () => ({
      resize(size: unknown) {
        mockScaled(size);
        return this;
      },
      renderAsync: async () => ({
        saveAsync: async () => ({ uri: "file:///small.jpg", base64: "small" }),
        release: () => undefined,
      }),
      release: () => undefined,
    }),
  },
}));
const mockDeleted = jest.fn();
jest.mock("./files", () => ({ deleteFile: async (uri: string) => mockDeleted(uri) }));

function openCamera(): CameraHandle {
  const camera = createRef<CameraHandle>();
  render(<CameraPreview ref={camera} />);
  mockReady();
  if (!camera.current) throw new Error("No camera");
  return camera.current;
}
const shot = { uri: "file:///shot.jpg", base64: "large", width: 3000, height: 4000 };

beforeEach(() => jest.clearAllMocks());

test("a picture leaves nothing on the phone", async () => {
  mockTake.mockResolvedValue(shot);
  await expect(openCamera().takePicture({ quality: 0.6 })).resolves.toBe("large");
  expect(mockDeleted.mock.calls).toEqual([["file:///shot.jpg"]]);
});

test("a picture that is larger than wanted comes scaled down", async () => {
  mockTake.mockResolvedValue(shot);
  await expect(openCamera().takePicture({ quality: 0.5, longestSide: 1000 })).resolves.toBe("small");
  expect(mockScaled).toHaveBeenCalledWith({ width: 750 });
  expect(mockDeleted.mock.calls.flat().sort()).toEqual(["file:///shot.jpg", "file:///small.jpg"]);
});

test("a picture waits for a camera that is only starting, or starts anew for another size", async () => {
  mockTake.mockResolvedValue(shot);
  const camera = createRef<CameraHandle>();
  const preview = render(<CameraPreview ref={camera} />);
  for (const pictureSize of [null, "1280x960"]) {
    preview.rerender(<CameraPreview ref={camera} pictureSize={pictureSize} />);
    mockTake.mockClear();
    const picture = camera.current?.takePicture({ quality: 0.6 });
    await act(async () => undefined);
    expect(mockTake).not.toHaveBeenCalled();
    mockReady();
    await expect(picture).resolves.toBe("large");
  }
});

test("a camera that never answers is given up, and its late picture still goes", async () => {
  jest.useFakeTimers();
  let answer: (picture: typeof shot) => void = () => undefined;
  mockTake.mockReturnValue(new Promise((resolve) => (answer = resolve)));
  const failed = expect(openCamera().takePicture({ quality: 0.6 })).rejects.toThrow("in time");
  await act(async () => jest.advanceTimersByTime(8000));
  await failed;
  jest.useRealTimers();
  answer(shot);
  await act(async () => undefined);
  expect(mockDeleted).toHaveBeenCalledWith("file:///shot.jpg");
});

test("sizes that the phone would put a far smaller one in place of aren't offered", async () => {
  await expect(openCamera().pictureSizes()).resolves.toEqual(["4000x3000", "1280x960"]);
});

test("a preview begins only after the former one has gone, which would switch its camera off", () => {
  mockSteps.length = 0;
  const former = render(<CameraPreview key="former" />);
  render(<CameraPreview />);
  expect(mockSteps).toEqual(["on"]);
  former.rerender(<CameraPreview key="next" />);
  expect(mockSteps).toEqual(["on", "off", "on"]);
});

test("a camera that doesn't start has failed, one that runs has not", () => {
  jest.useFakeTimers();
  const onFailure = jest.fn();
  const preview = render(<CameraPreview key="held" onFailure={onFailure} />);
  act(() => jest.advanceTimersByTime(10_000));
  expect(onFailure).toHaveBeenCalledTimes(1);
  preview.rerender(<CameraPreview key="free" onFailure={onFailure} />);
  act(() => mockReady());
  act(() => jest.advanceTimersByTime(10_000));
  expect(onFailure).toHaveBeenCalledTimes(1);
  jest.useRealTimers();
});

test("the first step of the zoom shows on a camera that goes no further than fourfold", () => {
  const preview = render(<CameraPreview />);
  expect(mockZoom).toBe(0);
  preview.rerender(<CameraPreview zoom={0.25} />);
  // What the phone makes of it: never less than the plain picture.
  expect(Math.max(1, mockZoom * 4)).toBeGreaterThan(1.3);
});
