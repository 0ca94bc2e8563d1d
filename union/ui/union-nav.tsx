import { router } from "expo-router";
import { useRef } from "react";
import { ScrollView, StyleSheet, Text, View } from "react-native";

import { badgeText, UNION_SECTIONS, type UnionSection } from "../sections";

import { RoomForCall } from "@/shell/ui/room-for-call";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  active: UnionSection;
  /** How many members wait for an answer. */
  incomingPending?: number;
};

/** So much of the strip shows before the selected tab, to tell that there is more. */
const ROOM_BEFORE = 72;

/** Leads from one section of matchmaking to another, which takes its place. */
export function UnionNav({ active, incomingPending = 0 }: Props) {
  const strip = useRef<ScrollView>(null);
  return (
    <View>
      <RoomForCall />
      <ScrollView
        ref={strip}
        horizontal
        role="tablist"
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        style={styles.strip}
        contentContainerStyle={styles.row}
      >
        {UNION_SECTIONS.map(({ key, title, route }) => (
          <SectionTab
            key={key}
            title={title}
            badge={key === "likes" ? badgeText(incomingPending) : null}
            selected={key === active}
            onPress={() => {
              if (key !== active) router.replace(route);
            }}
            onPlaced={(x) => strip.current?.scrollTo({ x: x - ROOM_BEFORE, animated: false })}
          />
        ))}
      </ScrollView>
    </View>
  );
}

type TabProps = {
  title: string;
  badge: string | null;
  selected: boolean;
  onPress: () => void;
  /** Tells where the selected tab begins: the last ones start out of sight. */
  onPlaced: (x: number) => void;
};

function SectionTab({ title, badge, selected, onPress, onPlaced }: TabProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      role="tab"
      aria-label={badge === null ? title : `${title}, новых: ${badge}`}
      aria-selected={selected}
      onPress={onPress}
      onLayout={selected ? ({ nativeEvent }) => onPlaced(nativeEvent.layout.x) : undefined}
      style={[
        styles.tab,
        selected
          ? { borderColor: colors.magenta, backgroundColor: colors.bg2 }
          : { borderColor: colors.glassBorder, backgroundColor: colors.glass },
      ]}
    >
      <Text style={[styles.title, { color: selected ? colors.text0 : colors.text1 }]}>{title}</Text>
      {badge === null ? null : (
        <View style={[styles.badge, { backgroundColor: colors.mint }]}>
          <Text style={[styles.count, { color: colors.onMint }]}>{badge}</Text>
        </View>
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  strip: { flexGrow: 0, flexShrink: 0 },
  row: { gap: 8, paddingHorizontal: 16, paddingVertical: 8 },
  tab: {
    minHeight: hitTarget,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: hitTarget / 2,
    overflow: "hidden",
  },
  title: { fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20 },
  badge: {
    minWidth: 22,
    height: 22,
    alignItems: "center",
    justifyContent: "center",
    paddingHorizontal: 6,
    borderRadius: 11,
  },
  count: { fontFamily: fonts.bodyBold, fontSize: 12, lineHeight: 16 },
});
