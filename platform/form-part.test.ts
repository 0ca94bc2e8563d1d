import { appendFilePart } from "./form-part";

const mockWritten = new Map<string, Uint8Array>();
jest.mock("expo-file-system", () => ({
  Paths: { cache: "file:///cache" },
  File: class {
    uri: string;
    constructor(folder: string, name: string) {
      this.uri = `${folder}/${name}`;
    }
    write(content: Uint8Array) {
      mockWritten.set(this.uri, content);
    }
  },
}));
jest.mock("./crypto", () => ({ randomUuid: () => "copy" }));

test.each([
  ["file:///cache/photo.jpg", "file:///cache/photo.jpg"],
  ["content://cloud/document/1", "file:///cache/copy"],
])("%s is sent from %s", (uri, sentFrom) => {
  const content = new Uint8Array([1, 2]);
  const append = jest.fn();
  const form = Object.assign(new FormData(), { append });
  appendFilePart(form, "file", { uri, name: "Отчёт.pdf", type: "application/pdf", bytes: () => content });
  expect(append).toHaveBeenCalledWith("file", { uri: sentFrom, name: "Отчёт.pdf", type: "application/pdf" });
  expect(mockWritten.get(sentFrom)).toBe(uri === sentFrom ? undefined : content);
});
