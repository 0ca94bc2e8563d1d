/*
 * Covers its parent with a panel that explains one compatibility score, the total in the heading
 * and its parts below. It holds no state: the close button only calls `onClose`, and the owner
 * takes the panel away. The heading row stands outside the scroll view, so the close button stays
 * in reach while long contents move.
 */
import { ScrollView, StyleSheet, Text, View } from "react-native";

import type { Compatibility } from "../../records";
import { CompatibilityBreakdown } from "../../ui/compatibility-breakdown";
import { CloseIcon } from "../../ui/icons";
import { CardRoundButton } from "./card-round-button";

import { FadingView } from "@/platform/fading-view";
import { dark, fonts } from "@/shell/ui/theme";

type Props = { compatibility: Compatibility; onClose: () => void };

/** Why a candidate suits the member, over the whole deck. */
export function DeckBreakdown({ compatibility, onClose }: Props) {
  return (
    <FadingView style={styles.panel}>
      <View style={styles.head}>
        <Text role="heading" style={styles.title}>{`Почему ${compatibility.total}%`}</Text>
        <CardRoundButton aria-label="Закрыть разбор совместимости" onPress={onClose}>
          <CloseIcon color={dark.text0} />
        </CardRoundButton>
      </View>
      <ScrollView contentContainerStyle={styles.content}>
        <CompatibilityBreakdown compatibility={compatibility} tone="overlay" />
      </ScrollView>
    </FadingView>
  );
}

/**
 * The radius of 24 matches that of the swipe card beneath, and the hidden overflow cuts scrolled
 * contents off at the round corners.
 */
const styles = StyleSheet.create({
  panel: { ...StyleSheet.absoluteFill, borderRadius: 24, backgroundColor: dark.bg1, overflow: "hidden" },
  head: { flexDirection: "row", alignItems: "center", gap: 12, padding: 20, paddingBottom: 12 },
  title: { flex: 1, color: dark.text0, fontFamily: fonts.displayBold, fontSize: 20, lineHeight: 28 },
  content: { paddingHorizontal: 20, paddingBottom: 24 },
});
