import { Image, type ImageProps } from "expo-image";

/**
 * A picture cached in memory and on disk; a reused view never shows the former picture. Without a label
 * of its own a screen reader skips it.
 */
export function CachedImage({
  uri,
  accessibilityLabel = "",
  ...rest
}: Omit<ImageProps, "source"> & { uri: string }) {
  return (
    <Image
      {...rest}
      accessibilityLabel={accessibilityLabel}
      source={{ uri }}
      recyclingKey={uri}
      cachePolicy="memory-disk"
    />
  );
}
