/*
 * Offers to photograph the ingredients of a product that wasn't found, and opens the label screen
 * for the same barcode. The hint is the shared wording for a missing product, so it reads the same
 * wherever that copy is used.
 */
import { router } from "expo-router";
import { StyleSheet, Text } from "react-native";

import { MISSING_PRODUCT_COPY } from "../verdict-wording";

import { Card } from "@/shell/ui/card";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Under the answer that nobody knows the product yet. */
export function AddByPhoto({ barcode }: { barcode: string }) {
  const { colors } = useTheme();
  // The barcode fills the [barcode] segment of the route. Pushing keeps the current screen in the
  // stack, so going back returns to it.
  return (
    <Card style={styles.card}>
      <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
        Сфотографируйте состав
      </Text>
      <Text style={[styles.text, { color: colors.text1 }]}>{MISSING_PRODUCT_COPY.hint}</Text>
      <PrimaryButton
        label="Снять состав камерой"
        onPress={() => router.push({ pathname: "/wellness/label/[barcode]", params: { barcode } })}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12 },
  title: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
