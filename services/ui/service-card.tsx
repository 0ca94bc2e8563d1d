/*
 * Draws one service as a tile with its icon, name and description. A service that is coming soon
 * becomes a plain labelled group with a badge; any other becomes a link that hands the service
 * back through `onPress`. Both share the same content and tile style, so they keep the same layout
 * in the grid.
 */
import { StyleSheet, Text, useWindowDimensions, View } from "react-native";

import { openServiceHint } from "../open-service";
import { serviceIconKind, type Service } from "../portal-services";
import { ServiceIcon } from "./service-icon";

import { SERVICE_CARD_MIN_HEIGHT } from "@/shell/ui/service-card-size";
import { fonts, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";
import { appVariant } from "@/shell/variant/app-variant";

const DESCRIPTION_LINES = 3;
/**
 * Unscaled; the description's `lineHeight` uses it too, so the reserved room follows a change
 * here.
 */
const DESCRIPTION_LINE = 16;

type Props = { service: Service; onPress: (service: Service) => void };

export function ServiceCard({ service, onPress }: Props) {
  const { colors } = useTheme();
  const { slug, name, description, status } = service;
  // The content stands at the bottom: with the same room for each text, neighbours have their icons on one line.
  const { fontScale } = useWindowDimensions();
  // The font scale counts twice, because larger letters need both taller lines and more of them.
  // At scale 1 this gives 3 × 16 = 48; at 1.5 it gives 5 × 24 = 120. As a minimum it lets longer
  // texts grow.
  const room = Math.round(DESCRIPTION_LINES * fontScale) * DESCRIPTION_LINE * fontScale;
  const tile = [styles.tile, { backgroundColor: colors.glass, borderColor: colors.glassBorder }];
  const content = (
    <>
      <View aria-hidden>
        <ServiceIcon kind={serviceIconKind(slug)} size={32} />
      </View>
      <Text android_hyphenationFrequency="normal" style={[styles.name, { color: colors.text0 }]}>
        {name}
      </Text>
      <Text style={[styles.description, { minHeight: room, color: colors.text1 }]}>{description}</Text>
    </>
  );

  // `accessible` makes the tile a single stop for screen readers, so its label has to repeat the
  // badge's word.
  if (status === "coming_soon") {
    return (
      <View accessible role="group" aria-label={`${name}. Скоро. ${description}`} style={tile}>
        <Text style={[styles.badge, { backgroundColor: colors.bg2, color: colors.text1 }]}>Скоро</Text>
        {content}
      </View>
    );
  }
  return (
    <Touchable
      role="link"
      aria-label={`${name}. ${description}`}
      accessibilityHint={openServiceHint(service, appVariant().webOrigin)}
      onPress={() => onPress(service)}
      style={tile}
    >
      {content}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  tile: {
    flexGrow: 1,
    justifyContent: "flex-end",
    gap: 4,
    minHeight: SERVICE_CARD_MIN_HEIGHT,
    padding: 16,
    borderWidth: 1,
    borderRadius: radius.md,
    overflow: "hidden",
  },
  badge: {
    alignSelf: "flex-start",
    marginBottom: "auto",
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderRadius: radius.sm,
    overflow: "hidden",
    fontFamily: fonts.bodySemiBold,
    fontSize: 11,
    lineHeight: 14,
  },
  name: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 21 },
  description: { fontFamily: fonts.body, fontSize: 12, lineHeight: DESCRIPTION_LINE },
});
