import { listVoices, speak, stopSpeaking } from "./speech";

const mockPhone = {
  start: jest.fn(async () => undefined),
  speak: jest.fn(async () => undefined),
  stop: jest.fn(async () => undefined),
  languages: jest.fn(async () => ["ru-RU"]),
};
jest.mock("expo-intent-launcher", () => ({ startActivityAsync: jest.fn() }));
jest.mock("expo", () => ({
  requireNativeModule: () => new Proxy({}, { get: (_, name) => Reflect.get(mockPhone, name) }),
}));

test("a phone without speech says so, and is asked again the next time", async () => {
  mockPhone.start.mockRejectedValueOnce(new Error("No speech"));
  await expect(stopSpeaking()).rejects.toThrow();
  await stopSpeaking();
  expect(mockPhone.stop).toHaveBeenCalledTimes(1);
  expect(await listVoices()).toEqual([{ language: "ru-RU" }]);
  await new Promise<void>((ended) => speak("Фраза", 1.3, ended));
});
