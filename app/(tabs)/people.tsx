import { router } from "expo-router";
import { useState } from "react";
import { StyleSheet, Text, View } from "react-native";

import { PeopleDirectorySection } from "@/people/ui/people-directory-section";
import { PeopleRequestsSection } from "@/people/ui/people-requests-section";
import { useScreenTopInset } from "@/shell/ui/screen-top-inset";
import { SegmentedControl } from "@/shell/ui/segmented-control";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { WebPortalButton } from "@/shell/ui/web-portal-button";

const SEGMENTS = [
  { key: "directory", label: "Справочник" },
  { key: "requests", label: "Запросы" },
] as const;
type Segment = (typeof SEGMENTS)[number]["key"];

/** Not by a push: a double tap would open the person twice. */
const openPerson = (id: string) => router.navigate({ pathname: "/people/[id]", params: { id } });

export default function PeopleScreen() {
  const { colors } = useTheme();
  const top = useScreenTopInset();
  const [segment, setSegment] = useState<Segment>("directory");
  return (
    <View style={[styles.screen, { paddingTop: top + 16, backgroundColor: colors.bg0 }]}>
      <View style={styles.header}>
        <View style={styles.titleRow}>
          <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
            Люди
          </Text>
          <WebPortalButton variant="emblem" />
        </View>
        <SegmentedControl label="Люди" segments={SEGMENTS} selected={segment} onSelect={setSegment} />
      </View>
      {/* Both stay, so that what was typed, found and scrolled to is still there on the way back. */}
      <View style={segment === "directory" ? styles.body : styles.away}>
        <PeopleDirectorySection onOpenPerson={openPerson} />
      </View>
      <View style={segment === "requests" ? styles.body : styles.away}>
        <PeopleRequestsSection active={segment === "requests"} />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  header: { gap: 16, paddingHorizontal: 16, paddingBottom: 12 },
  titleRow: { flexDirection: "row", alignItems: "center", gap: 12 },
  title: { flex: 1, fontFamily: fonts.displayBold, fontSize: 24, lineHeight: 32 },
  body: { flex: 1 },
  away: { display: "none" },
});
