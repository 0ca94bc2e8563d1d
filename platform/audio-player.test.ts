import { createAudioPlayer, type AudioPlayerStatus } from "./audio-player";

type PhoneStatus = Partial<AudioPlayerStatus>;
const mockPhone = {
  tell: (_status: PhoneStatus): void => undefined,
  addListener(_event: string, listener: (status: PhoneStatus) => void) {
    mockPhone.tell = listener;
  },
  replace: () => undefined,
  playing: true,
  play: jest.fn(),
  pause: jest.fn(),
  setActiveForLockScreen: jest.fn(),
};
jest.mock("expo-audio", () => ({ createAudioPlayer: () => mockPhone }));
const mockHeadphones = { pullOut: (): void => undefined };
const mockKeepPhoneAwake = jest.fn();
jest.mock("./calls-native", () => ({
  keepPhoneAwake: (seconds: number) => mockKeepPhoneAwake(seconds),
  subscribeToHeadphonesGone: (listener: () => void) => (mockHeadphones.pullOut = listener),
}));

const buffering = { isLoaded: false, isBuffering: true };
const ready = { isLoaded: true, isBuffering: false };

test("tells of the present source only, loaded from the first moment to a failure", () => {
  const told: [number | undefined, boolean][] = [];
  const player = createAudioPlayer(({ currentTime, isLoaded }) => told.push([currentTime, isLoaded]), 500);
  const tell = (currentTime: number, status: PhoneStatus) => mockPhone.tell({ currentTime, ...status });
  player.replace("one");
  tell(0, buffering);
  tell(1, ready);
  tell(90, buffering);
  player.replace("two");
  tell(91, ready);
  tell(92, { ...ready, didJustFinish: true });
  tell(0, buffering);
  tell(2, ready);
  tell(3, { isLoaded: false, error: "gone" });
  tell(4, { isLoaded: false });
  expect(told).toEqual([
    [0, false],
    [1, true],
    [90, true],
    [0, false],
    [2, true],
    [3, false],
    [4, false],
  ]);
});

test("minds phone calls and other apps again after each wait for data, unless it was paused meanwhile", () => {
  createAudioPlayer(() => undefined, 500);
  const wait = () =>
    [buffering, ready, ready].forEach((status) => mockPhone.tell({ ...status, playing: true }));
  mockPhone.play.mockClear();
  wait();
  expect(mockPhone.play).toHaveBeenCalledTimes(1);
  expect(mockKeepPhoneAwake).toHaveBeenCalledTimes(1);
  mockPhone.playing = false;
  wait();
  expect(mockPhone.play).toHaveBeenCalledTimes(1);
});

test("minds them as well when a button of the lock screen or a headset starts it again", () => {
  mockPhone.playing = true;
  createAudioPlayer(() => undefined, 500);
  mockPhone.play.mockClear();
  for (const playing of [true, true, false, true, true]) mockPhone.tell({ ...ready, playing });
  expect(mockPhone.play).toHaveBeenCalledTimes(2);
});

test("a lock screen that can't be had costs no sound", () => {
  jest.spyOn(console, "warn").mockImplementation(() => undefined);
  mockPhone.setActiveForLockScreen.mockImplementation(() => {
    throw new Error("in the background");
  });
  createAudioPlayer(() => undefined, 500).showNowPlaying({ title: "Киртан" });
  expect(console.warn).toHaveBeenCalled();
});

test("nothing goes on aloud when the headphones are pulled out", () => {
  createAudioPlayer(() => undefined, 500);
  mockPhone.pause.mockClear();
  mockHeadphones.pullOut();
  expect(mockPhone.pause).toHaveBeenCalledTimes(1);
});
