import { ImageManipulator, SaveFormat } from "expo-image-manipulator";

/** The picture as a JPEG in a file of its own, upright and without the place where it was taken. */
export async function writeAsJpeg(uri: string, quality: number): Promise<string> {
  const context = ImageManipulator.manipulate(uri);
  const picture = await context.renderAsync();
  try {
    return (await picture.saveAsync({ format: SaveFormat.JPEG, compress: quality })).uri;
  } finally {
    context.release();
    picture.release();
  }
}
