import type { PickedDocument, PickedImage, PickedMedia } from "./media-picker";

type Choice = { accept: string; multiple?: boolean; camera?: boolean };

/** The browser's own file dialog. Nothing when the member chose nothing. */
function chooseFiles({ accept, multiple = false, camera = false }: Choice): Promise<File[]> {
  return new Promise((resolve) => {
    const input = document.createElement("input");
    input.type = "file";
    input.accept = accept;
    input.multiple = multiple;
    input.hidden = true;
    if (camera) input.setAttribute("capture", "environment");
    const settle = () => {
      input.remove();
      resolve(Array.from(input.files ?? []));
    };
    input.addEventListener("change", settle);
    input.addEventListener("cancel", settle);
    // Outside the page it could be collected while the dialog is open.
    document.body.append(input);
    input.click();
  });
}

export async function pickImages(_limit: number): Promise<PickedImage[] | null> {
  const files = await chooseFiles({ accept: "image/*", multiple: true });
  return files.length > 0 ? files.map(pictureOf) : null;
}

/** The browser asks by itself. */
export async function requestCamera(): Promise<boolean> {
  return true;
}

export async function takePicture(): Promise<PickedImage | null> {
  const [file] = await chooseFiles({ accept: "image/*", camera: true });
  return file ? pictureOf(file) : null;
}

/** A browser has nothing to cut pictures with; they are shown as squares all the same. */
export async function pickPortrait(): Promise<PickedImage | null> {
  const [file] = await chooseFiles({ accept: "image/*" });
  return file ? pictureOf(file) : null;
}

export const takePortrait = takePicture;

export async function pickPictureOrVideo(): Promise<PickedMedia | null> {
  const [file] = await chooseFiles({ accept: "image/*,video/*" });
  return file ? mediaOf(file) : null;
}

export async function takeVideo(_maxSeconds: number): Promise<PickedMedia | null> {
  const [file] = await chooseFiles({ accept: "video/*", camera: true });
  return file ? mediaOf(file) : null;
}

/** The page stays open behind the file dialog. */
export async function takeLostPictures(): Promise<PickedMedia[]> {
  return [];
}

export async function pickDocument(mimeTypes: readonly string[]): Promise<PickedDocument | null> {
  const [file] = await chooseFiles({ accept: mimeTypes.join(",") });
  return file
    ? { uri: URL.createObjectURL(file), name: file.name, mimeType: file.type, size: file.size }
    : null;
}

function pictureOf(file: File): PickedImage {
  return {
    uri: URL.createObjectURL(file),
    mimeType: file.type || null,
    fileName: file.name,
    fileSize: file.size,
  };
}

async function mediaOf(file: File): Promise<PickedMedia> {
  const picked = pictureOf(file);
  if (!file.type.startsWith("video/")) return { ...picked, type: "image" };
  return { ...picked, type: "video", duration: await lengthOf(picked.uri) };
}

/** In milliseconds; null when the browser can't tell. */
function lengthOf(uri: string): Promise<number | null> {
  return new Promise((resolve) => {
    const video = document.createElement("video");
    const settle = () => {
      resolve(Number.isFinite(video.duration) ? 1000 * video.duration : null);
      video.removeAttribute("src");
    };
    video.preload = "metadata";
    video.addEventListener("loadedmetadata", settle, { once: true });
    video.addEventListener("error", settle, { once: true });
    video.src = uri;
  });
}
