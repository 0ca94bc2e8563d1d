import { getDocumentAsync } from "expo-document-picker";
import {
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  type ImagePickerAsset,
} from "expo-image-picker";

export type PickedImage = {
  uri: string;
  mimeType?: string | null;
  fileName?: string | null;
  fileSize?: number | null;
  width?: number | null;
  height?: number | null;
};

export type PickedDocument = { uri: string; name: string; mimeType?: string | null; size?: number | null };

/** Pictures from the member's library; null when the member chose none. Some systems let them pass the limit. */
export async function pickImages({
  limit,
  quality,
}: {
  limit: number;
  quality: number;
}): Promise<PickedImage[] | null> {
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: ["images"],
    allowsMultipleSelection: true,
    orderedSelection: true,
    selectionLimit: limit,
    quality,
  });
  return assets?.map((asset) => pictureOf(asset, quality)) ?? null;
}

/** Whether the app may use the camera; asks the member when that is still open. */
export async function requestCamera(): Promise<boolean> {
  return (await requestCameraPermissionsAsync()).granted;
}

/** Null when the member went back. */
export async function takePicture({ quality }: { quality: number }): Promise<PickedImage | null> {
  const { assets } = await launchCameraAsync({ mediaTypes: ["images"], quality });
  return assets && pictureOf(firstOf(assets), quality);
}

/** Null when the member went back. */
export async function pickDocument(mimeTypes: readonly string[]): Promise<PickedDocument | null> {
  // The picker's own copying would freeze the app while a document comes from a cloud.
  const { assets } = await getDocumentAsync({ type: [...mimeTypes], copyToCacheDirectory: false });
  return assets && firstOf(assets);
}

function firstOf<T>([first]: readonly T[]): T {
  if (!first) throw new Error("The picker handed over no file");
  return first;
}

/** A compressed picture was written anew, as PNG or JPEG, but comes with the original's type, name and size. */
function pictureOf(asset: ImagePickerAsset, quality: number): PickedImage {
  const { uri, mimeType, fileName, width, height } = asset;
  if (quality === 1 || !mimeType) return asset;
  const written = /png$/i.test(mimeType) ? "image/png" : "image/jpeg";
  return { uri, mimeType: written, fileName: written === mimeType ? fileName : null, width, height };
}
