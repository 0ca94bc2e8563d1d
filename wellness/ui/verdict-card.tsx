/*
 * Shows a scan result from top to bottom: the verdict, the product if there is one, the explaining
 * sections, then the full ingredients text. The wording, the sections and the tone come from the
 * shared verdict rules, and the blocks here only choose what to draw and in which colour. A
 * missing product replaces the usual verdict wording and takes neutral colours.
 */
import { StyleSheet, Text, View } from "react-native";

import {
  describeVerdict,
  isMissingProduct,
  MISSING_PRODUCT_COPY,
  toneColor,
  verdictAccessibilityLabel,
  type VerdictSection,
  verdictSections,
} from "../verdict-wording";
import type { ScanProduct, ScanResult } from "../wellness-api";

import { Card } from "@/shell/ui/card";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Whether the product suits the member, and below it why. */
export function VerdictCard({ result }: { result: ScanResult }) {
  const { product, ingredientsRaw } = result;
  // Section titles serve as keys, so they must differ within one result. An empty ingredients text
  // leaves out its block instead of drawing an empty card.
  return (
    <View style={styles.stack}>
      <VerdictBlock result={result} />
      {product ? <ProductBlock product={product} /> : null}
      {verdictSections(result).map((section) => (
        <TextBlock key={section.title} {...section} />
      ))}
      {ingredientsRaw ? <TextBlock title="Состав целиком" lines={[ingredientsRaw]} /> : null}
    </View>
  );
}

function VerdictBlock({ result }: { result: ScanResult }) {
  const { colors } = useTheme();
  const missing = isMissingProduct(result);
  // The tone is split off because it only selects a colour; the rest is the wording, which the
  // missing-product copy can replace as a whole.
  const { tone, ...verdict } = describeVerdict(result.result.verdict);
  const { title, summary } = missing ? MISSING_PRODUCT_COPY : verdict;
  // For a missing product the tone is ignored: the title is in the plain text colour and the
  // border in the glass one. Otherwise both share the tone's colour, with the plain text colour
  // handed over as the third argument.
  const titleColor = missing ? colors.text0 : toneColor(tone, colors, colors.text0);
  // "accessible" joins the card into one element for a screen reader, which then reads the label
  // instead of the two texts. The label must therefore hold the whole message in both cases.
  return (
    <Card
      accessible
      role="summary"
      aria-live="polite"
      aria-label={missing ? `${title}. ${summary}` : verdictAccessibilityLabel(result)}
      style={[styles.verdict, { borderColor: missing ? colors.glassBorder : titleColor }]}
    >
      <Text style={[styles.title, { color: titleColor }]}>{title}</Text>
      <Text style={[styles.summary, { color: colors.text1 }]}>{summary}</Text>
    </Card>
  );
}

function ProductBlock({ product }: { product: ScanProduct }) {
  const { colors } = useTheme();
  return (
    <Card style={styles.block}>
      <Text style={[styles.product, { color: colors.text0 }]}>{product.name}</Text>
      {product.brand ? <Text style={[styles.line, { color: colors.text1 }]}>{product.brand}</Text> : null}
      {product.source === "openfoodfacts" ? (
        <Text style={[styles.hint, { color: colors.text1 }]}>Состав из Open Food Facts</Text>
      ) : null}
    </Card>
  );
}

/**
 * The hint is made optional because the full ingredients block has none to pass.
 */
function TextBlock({ title, hint, lines }: Omit<VerdictSection, "hint"> & { hint?: string }) {
  const { colors } = useTheme();
  // Two lines may be equal, so the index is the key and not the text. The lines are selectable so
  // that they can be copied.
  return (
    <Card style={styles.block}>
      <Text role="heading" style={[styles.heading, { color: colors.text0 }]}>
        {title}
      </Text>
      {hint ? <Text style={[styles.hint, { color: colors.text1 }]}>{hint}</Text> : null}
      {lines.map((line, index) => (
        <Text key={index} selectable style={[styles.line, { color: colors.text0 }]}>
          {line}
        </Text>
      ))}
    </Card>
  );
}

const styles = StyleSheet.create({
  stack: { gap: 12 },
  verdict: { gap: 8, paddingVertical: 20, borderWidth: 2 },
  title: { fontFamily: fonts.displayBold, fontSize: 26, lineHeight: 34 },
  summary: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
  block: { gap: 8 },
  product: { fontFamily: fonts.bodyBold, fontSize: 17, lineHeight: 24 },
  heading: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  hint: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  line: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
});
