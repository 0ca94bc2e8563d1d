/*
 * Draws a bar with a title and an action that leads back to the screen of a call, and hides it
 * while the current path is already that screen. The bar measures itself and reports the room it
 * takes, so that other parts of the interface can make way.
 */
import { router, usePathname } from "expo-router";
import { StyleSheet, Text, View } from "react-native";

import { isScreenOf } from "../overlay-placement";
import { FloatingCard } from "./floating-card";

import { confirmTap } from "@/shell/ui/haptics";
import { useRoomTaken } from "@/shell/ui/room-for-call";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  spokenLabel: string;
  title: string;
  action: string;
  /** Where the call's screen is. */
  section: "call" | "group-call";
  callId: string;
};

const MARGIN = 12;

/** The way back into a call whose screen the member has left. */
export function ReturnBar(props: Props) {
  // That screen takes a moment to come up.
  return isScreenOf(usePathname(), props.section, props.callId) ? null : <Bar {...props} />;
}

/**
 * Kept apart from ReturnBar so that its hooks, above all the one that reports the room, live only
 * while the bar is drawn.
 */
function Bar({ spokenLabel, title, action, section, callId }: Props) {
  const { colors } = useTheme();
  // It gets the measured height plus MARGIN: a row of 48 reports 60. A new layout, say with larger
  // text, reports again.
  const takeRoom = useRoomTaken();
  return (
    <FloatingCard>
      <Touchable
        aria-label={spokenLabel}
        onPress={() => {
          confirmTap();
          // For section "call" and callId "7" this opens "/call/[id]" with the id 7.
          router.navigate({ pathname: `/${section}/[id]`, params: { id: callId } });
        }}
        onLayout={({ nativeEvent }) => takeRoom(nativeEvent.layout.height + MARGIN)}
        style={styles.row}
      >
        <View aria-hidden style={[styles.dot, { backgroundColor: colors.mint }]} />
        <Text numberOfLines={1} style={[styles.title, { color: colors.text0 }]}>
          {title}
        </Text>
        <Text style={[styles.action, { color: colors.text0 }]}>{action}</Text>
      </Touchable>
    </FloatingCard>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: hitTarget + 4,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    paddingHorizontal: 14,
    paddingVertical: 10,
  },
  dot: { width: 9, height: 9, borderRadius: 5 },
  title: {
    flex: 1,
    fontFamily: fonts.bodyMedium,
    fontSize: 14,
    lineHeight: 20,
    fontVariant: ["tabular-nums"],
  },
  action: { fontFamily: fonts.bodyBold, fontSize: 14, lineHeight: 20 },
});
