import type { PickedDocument, PickedImage } from "./media-picker";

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

/** The page stays open behind the file dialog. */
export async function takeLostPictures(): Promise<PickedImage[]> {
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
