import { StyleSheet, useWindowDimensions, View } from "react-native";

import { openService } from "../open-service";
import type { Service } from "../portal-services";
import { ServiceCard } from "./service-card";

import { RowBoundary } from "@/shell/ui/row-boundary";
import { appVariant } from "@/shell/variant/app-variant";

/** The margins of the page and of two tiles, and the gap between these. */
const EDGES_WIDTH = 112;
/** "Путешествия" in a tile's name: half a screen may be too narrow for it in large letters. */
const LONG_WORD_WIDTH = 107;

/** Apart from the screen, so that its errors, flags and pins leave the tiles alone. */
export function ServiceGrid({ services }: { services: readonly Service[] }) {
  const { webOrigin } = appVariant();
  const { width, fontScale } = useWindowDimensions();
  const sideBySide = (width - EDGES_WIDTH) / 2 >= LONG_WORD_WIDTH * fontScale;
  const cell = [styles.cell, sideBySide && styles.half];
  const open = (service: Service) => openService(service, webOrigin);
  return (
    <View style={styles.grid}>
      {services.map((service) => (
        <View key={service.id} style={cell}>
          <RowBoundary of={service}>
            <ServiceCard service={service} onPress={open} />
          </RowBoundary>
        </View>
      ))}
      {/* Keeps a last tile that stands alone as narrow as the others. */}
      {sideBySide && services.length % 2 === 1 ? <View style={cell} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: "row", flexWrap: "wrap", gap: 12 },
  cell: { flexBasis: "100%", flexGrow: 1 },
  half: { flexBasis: "47%" },
});
