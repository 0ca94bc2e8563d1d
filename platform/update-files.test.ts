/*
 * Runs downloadToFile over a replaced expo-file-system, whose downloads end as each step queues
 * it, and looks at how finished settles: with the address, with null for a full phone, or with the
 * failure itself.
 */
import { downloadToFile } from "./update-files";

const mockDownload = jest.fn<Promise<{ uri: string } | undefined>, []>();
// Enough to load the module, which uses File and FileMode only inside functions that aren't called
// here.
jest.mock("expo-file-system", () => ({}));
jest.mock("expo-file-system/legacy", () => ({
  createDownloadResumable: () => ({ downloadAsync: () => mockDownload() }),
}));

const download = () => downloadToFile("https://files.test/1.apk", "file:///cache/1.apk", () => {}).finished;

test("a full phone is not taken for a broken connection", async () => {
  mockDownload.mockResolvedValueOnce({ uri: "file:///cache/1.apk" });
  await expect(download()).resolves.toBe("file:///cache/1.apk");
  mockDownload.mockRejectedValueOnce(new Error("write failed: ENOSPC (No space left on device)"));
  await expect(download()).resolves.toBeNull();
  mockDownload.mockRejectedValueOnce(new Error("unexpected end of stream"));
  await expect(download()).rejects.toThrow("end of stream");
});
