import { fileSize, ownFile } from "@/platform/files";
import { writeAsJpeg } from "@/platform/picture-encoder";

type FileToSend = { uri: string; name: string; /** A MIME type. */ type: string };

const QUALITY = 0.9;
/** For photos that are sent by the dozen. */
const ALBUM_QUALITY = 0.85;

/** A picture of a camera's kind. Others would lose their motion or their sharp edges, were they written anew. */
export function isPhoto(type: string): boolean {
  return type.startsWith("image/") && !["image/gif", "image/png", "image/webp"].includes(type);
}

/** What a picker has handed over, as it can be sent. Photos become smaller, and everybody can see them. */
export async function toOwnFile({ uri, name, type }: FileToSend, quality = QUALITY): Promise<FileToSend> {
  if (!isPhoto(type)) return { uri: await ownFile(uri), name, type };
  const written = await writeAsJpeg(uri, quality);
  // The browser leaves them as they are.
  if (written === uri) return { uri, name, type };
  return { uri: written, name: `${name.replace(/\.\w+$/, "")}.jpg`, type: "image/jpeg" };
}

/** One of several photos that get their names later. Fails when there is nothing to send. */
export async function toOwnPhoto(
  uri: string,
  type: string,
): Promise<{ uri: string; mimeType: string; fileSize: number }> {
  const own = await toOwnFile({ uri, name: "", type }, ALBUM_QUALITY);
  const size = await fileSize(own.uri);
  if (!size) throw new Error("The photo is empty or has gone");
  return { uri: own.uri, mimeType: own.type, fileSize: size };
}
