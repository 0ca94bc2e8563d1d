/**
 * The two to five Latin letters or digits after the last point of a file's name, in small letters.
 * "djv" is another name of "djvu".
 */
export function fileExtensionOf(fileName: string): string | null {
  const extension = /\.([a-z0-9]{2,5})$/.exec(fileName.trim().toLowerCase())?.[1];
  if (!extension) return null;
  return extension === "djv" ? "djvu" : extension;
}
