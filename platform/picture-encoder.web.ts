/** A browser sends its pictures as they are. */
export async function writeAsJpeg(uri: string, _quality: number): Promise<string> {
  return uri;
}
