import { StyleSheet, useWindowDimensions, View } from "react-native";

import { openService } from "../open-service";
import type { Service } from "../portal-services";
import { ServiceCard } from "./service-card";

import { RowBoundary } from "@/shell/ui/row-boundary";
import { appVariant } from "@/shell/variant/app-variant";

/** Apart from the screen, so that its errors, flags and pins leave the tiles alone. */
export function ServiceGrid({ services }: { services: readonly Service[] }) {
  const { webOrigin } = appVariant();
  // Half a screen is too narrow for a long word in large letters.
  const sideBySide = useWindowDimensions().fontScale <= 1.3;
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
