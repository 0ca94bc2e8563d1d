import { listVoices, speak, stopSpeaking } from "./speech";

/** The phone's engine, and whether the app's voice has one. */
const mockPhone = { hasSpeech: false, isBound: false, spoken: [] as string[] };
jest.mock("expo-intent-launcher", () => ({ startActivityAsync: jest.fn() }));
jest.mock("expo", () => ({
  requireNativeModule: () => ({
    async start() {
      if (!mockPhone.hasSpeech) throw new Error("No speech");
      mockPhone.isBound = true;
    },
    stop: async () => undefined,
    async speak(text: string) {
      if (mockPhone.isBound) mockPhone.spoken.push(text);
    },
    languages: async () => ["ru-RU"],
  }),
}));

test("a phone without speech says so, and is asked again the next time", async () => {
  await expect(stopSpeaking()).rejects.toThrow();
  await expect(listVoices()).rejects.toThrow();
  mockPhone.hasSpeech = true;
  expect(await listVoices()).toEqual([{ language: "ru-RU" }]);
});

test("the phrase after an update of the phone's speech is spoken", async () => {
  mockPhone.isBound = false;
  await stopSpeaking();
  await new Promise<void>((ended) => speak("Фраза", 1.3, ended));
  expect(mockPhone.spoken).toEqual(["Фраза"]);
});
