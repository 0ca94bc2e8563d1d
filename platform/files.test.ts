import { deleteFile, deleteWorkFiles, fileSize, ownFile } from "./files";

/** What lies on the phone: the size that its owner tells, or nothing for one that can't be read. */
const mockSizes = new Map<string, number>();
const mockWrittenAt = new Map<string, number>();
jest.mock("expo-file-system", () => {
  class Entry {
    uri: string;
    constructor(...parts: string[]) {
      this.uri = parts.join("/");
    }
    get name() {
      return this.uri.split("/").at(-1);
    }
    toString() {
      return this.uri;
    }
  }
  class File extends Entry {
    get lastModified() {
      return mockWrittenAt.get(this.uri) ?? null;
    }
    get exists() {
      return mockSizes.has(this.uri);
    }
    get size() {
      return mockSizes.get(this.uri) ?? 0;
    }
    delete() {
      mockSizes.delete(this.uri);
    }
  }
  class Directory extends Entry {
    list() {
      const paths = [...mockSizes.keys()].filter((uri) => uri.startsWith(`${this.uri}/`));
      const names = paths.map((uri) => uri.slice(this.uri.length + 1).split("/"));
      const folders = new Set(names.filter(({ length }) => length > 1).map(([folder]) => folder));
      return [
        ...[...folders].map((name) => new Directory(this.uri, String(name))),
        ...names.filter(({ length }) => length === 1).map(([name]) => new File(this.uri, String(name))),
      ];
    }
  }
  return { Paths: { cache: new Directory("file:///cache") }, Directory, File };
});
jest.mock("expo-file-system/legacy", () => ({
  async copyAsync({ from, to }: { from: string; to: string }) {
    mockSizes.set(to, 7);
    if (from.endsWith("broken")) throw new Error("The line to the cloud broke");
  },
}));
jest.mock("./crypto", () => ({ randomUuid: () => "copy" }));

const DOCUMENT = "content://cloud/document";

beforeEach(() => {
  mockSizes.clear();
  mockSizes.set(DOCUMENT, 0).set("file:///empty", 0);
});

test("an unknown size is not taken for an empty file", async () => {
  expect(await Promise.all([DOCUMENT, "file:///empty", "file:///gone"].map(fileSize))).toEqual([
    null,
    0,
    null,
  ]);
});

test("another app's document is copied to be sent, and never deleted", async () => {
  const copy = await ownFile(DOCUMENT);
  expect([copy, await fileSize(copy)]).toEqual(["file:///cache/copy", 7]);
  await deleteFile(copy);
  await deleteFile(DOCUMENT);
  expect([...mockSizes.keys()]).toEqual([DOCUMENT, "file:///empty"]);

  await expect(ownFile("content://cloud/broken")).rejects.toThrow("broke");
  expect(mockSizes.has("file:///cache/copy")).toBe(false);
  expect(await ownFile("file:///photo.jpg")).toBe("file:///photo.jpg");
});

test("what an ended app has left of recordings, pictures and copies goes, and nothing else", async () => {
  const work = ["Audio/recording.m4a", "ImagePicker/photo.jpg", "0b7a6e3c-59d1-4c53-9c1e-2f6f0c6f9d10"];
  const others = ["image_manager_disk_cache/1", "talinkora-update-7.apk"];
  const inUse = "ImagePicker/of a waiting post.jpg";
  mockSizes.clear();
  for (const name of [...work, ...others, inUse]) {
    mockSizes.set(`file:///cache/${name}`, 1);
    mockWrittenAt.set(`file:///cache/${name}`, name === inUse ? Date.now() : 1);
  }
  await deleteWorkFiles();
  expect([...mockSizes.keys()]).toEqual([...others, inUse].map((name) => `file:///cache/${name}`));
});
