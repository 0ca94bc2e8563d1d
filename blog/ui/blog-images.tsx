/*
 * Lays a post's photos out in a paging row under a counter. The frame first measures its own
 * width, and from that and one aspect ratio for the whole set comes the size of a page. Scroll
 * events then go through `follow`, which moves the counter and decides how many photos may be
 * loaded.
 */
import { useState } from "react";
import { ScrollView, StyleSheet, Text, View, type NativeScrollEvent } from "react-native";

import type { BlogImage } from "../blog-api";
import { blogImageAspect, blogImageCounter, blogImageIndex } from "../blog-media";

import { CachedImage } from "@/platform/image";
import { fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  images: readonly BlogImage[];
  /** What a screen reader says before "Фотография". */
  label: string;
};

/** The photos of a post side by side, one at a time. */
export function BlogImages({ images, label }: Props) {
  const { colors } = useTheme();
  // Zero means not measured yet. Until `onLayout` reports, the frame holds its height by aspect
  // ratio alone and no photo is mounted.
  const [width, setWidth] = useState(0);
  const [index, setIndex] = useState(0);
  /** How far the member has come: photos further on are fetched when they are next. */
  const [reached, setReached] = useState(0);
  const count = images.length;
  // Has to stay below the hooks, which must run in the same order on every render.
  if (count === 0) return null;

  const aspect = blogImageAspect(images);
  // All pages get the same size, and `contain` fits a photo of another shape inside it. A width of
  // 343 with an aspect of 1.25 gives 274.4, so a height of 274.
  const photo = { width, height: Math.round(width / aspect) };
  const follow = ({ contentOffset: { x } }: NativeScrollEvent) => {
    if (width === 0) return;
    const nearest = blogImageIndex(x, width, count);
    // Rounded up, so that a drag counts the page it is heading for: at a width of 300, an x of 310
    // gives 2, and photos up to index 3 are mounted. The maximum keeps photos mounted when the
    // member scrolls back.
    setReached((before) => Math.max(before, Math.ceil(x / width)));
    // At rest a photo fills the frame.
    if (Math.abs(x - nearest * width) < 1) setIndex(nearest);
  };
  return (
    <View
      onLayout={({ nativeEvent }) => setWidth(Math.round(nativeEvent.layout.width))}
      style={[styles.frame, { backgroundColor: colors.bg2, aspectRatio: width === 0 ? aspect : undefined }]}
    >
      {width > 0 && (
        <ScrollView
          horizontal
          pagingEnabled
          scrollEnabled={count > 1}
          showsHorizontalScrollIndicator={false}
          scrollEventThrottle={16}
          onScroll={({ nativeEvent }) => follow(nativeEvent)}
          onMomentumScrollEnd={({ nativeEvent }) => follow(nativeEvent)}
          style={photo}
        >
          {images.map(({ id, url }, at) => (
            <View key={id} accessible role="img" aria-label={spokenPhoto(label, at, count)} style={photo}>
              {at <= reached + 1 && (
                <CachedImage uri={url} contentFit="contain" transition={150} style={photo} />
              )}
            </View>
          ))}
        </ScrollView>
      )}
      {count > 1 && (
        <View aria-hidden style={[styles.counter, { backgroundColor: colors.bg1 }]}>
          <Text style={[styles.counterText, { color: colors.text0 }]}>{blogImageCounter(index, count)}</Text>
        </View>
      )}
    </View>
  );
}

function spokenPhoto(label: string, at: number, count: number): string {
  // `at` counts from zero, speech from one: the second of three is read as "2 из 3". A single
  // photo gets no number.
  return count > 1 ? `${label}. Фотография ${at + 1} из ${count}` : `${label}. Фотография`;
}

const styles = StyleSheet.create({
  frame: { width: "100%", borderRadius: radius.sm, overflow: "hidden" },
  counter: {
    position: "absolute",
    top: 10,
    right: 10,
    paddingHorizontal: 10,
    paddingVertical: 3,
    borderRadius: radius.sm,
    opacity: 0.9,
    pointerEvents: "none",
  },
  counterText: { fontFamily: fonts.bodyMedium, fontSize: 12, lineHeight: 18 },
});
