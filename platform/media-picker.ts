import { getDocumentAsync } from "expo-document-picker";
import {
  getPendingResultAsync,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
  type ImagePickerOptions,
} from "expo-image-picker";

export type PickedImage = {
  uri: string;
  mimeType?: string | null;
  fileName?: string | null;
  fileSize?: number | null;
  width?: number | null;
  height?: number | null;
};

export type PickedMedia = PickedImage & {
  /** "image", "video" or whatever else the system calls it. */
  type?: string | null;
  /** In milliseconds. */
  duration?: number | null;
};

export type PickedDocument = { uri: string; name: string; mimeType?: string | null; size?: number | null };

/** Below it the picker would write every picture anew before it hands over the first, and still those that move. */
const QUALITY = 1;

/** Pictures from the member's library; null when the member chose none. Some systems let them pass the limit. */
export async function pickImages(limit: number): Promise<PickedImage[] | null> {
  const { assets } = await launchImageLibraryAsync({
    mediaTypes: ["images"],
    allowsMultipleSelection: true,
    orderedSelection: true,
    selectionLimit: limit,
    quality: QUALITY,
  });
  return assets;
}

/** Whether the app may use the camera; asks the member when that is still open. */
export async function requestCamera(): Promise<boolean> {
  return (await requestCameraPermissionsAsync()).granted;
}

/** Null when the member went back. */
export async function takePicture(): Promise<PickedImage | null> {
  const { assets } = await launchCameraAsync({ mediaTypes: ["images"], quality: QUALITY });
  return assets && firstOf(assets);
}

/** Cut by the member to the square in which people are shown. */
const SQUARE: ImagePickerOptions = {
  mediaTypes: ["images"],
  allowsEditing: true,
  aspect: [1, 1],
  quality: QUALITY,
};

/** A portrait from the member's library; null when the member chose none. */
export async function pickPortrait(): Promise<PickedImage | null> {
  const { assets } = await launchImageLibraryAsync(SQUARE);
  return assets && firstOf(assets);
}

/** Null when the member went back. */
export async function takePortrait(): Promise<PickedImage | null> {
  const { assets } = await launchCameraAsync(SQUARE);
  return assets && firstOf(assets);
}

/** One picture or video from the member's library; null when the member chose none. */
export async function pickPictureOrVideo(): Promise<PickedMedia | null> {
  const { assets } = await launchImageLibraryAsync({ mediaTypes: ["images", "videos"], quality: QUALITY });
  return assets && firstOf(assets);
}

/** Null when the member went back. The camera stops by itself at the given length. */
export async function takeVideo(maxSeconds: number): Promise<PickedMedia | null> {
  const { assets } = await launchCameraAsync({ mediaTypes: ["videos"], videoMaxDuration: maxSeconds });
  return assets && firstOf(assets);
}

/** What the member had chosen or taken when the system ended the app behind the picker. Told once. */
export async function takeLostPictures(): Promise<PickedMedia[]> {
  const result = await getPendingResultAsync();
  return (result && "assets" in result && result.assets) || [];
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
