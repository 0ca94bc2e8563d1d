import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";

import { ScreenBack } from "./screen-back";

import { RoomForCall } from "@/shell/ui/room-for-call";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

export type SectionHeadProps = {
  title: string;
  /** A line or more under the title. */
  about?: ReactNode;
};

/** The way back and the title of a page of this section. */
export function SectionHead({ title, about }: SectionHeadProps) {
  const { colors } = useTheme();
  return (
    <>
      <ScreenBack />
      <RoomForCall />
      <View style={styles.header}>
        <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
          {title}
        </Text>
        {about}
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  header: { gap: 8 },
  title: { fontFamily: fonts.displayBold, fontSize: 24, lineHeight: 32 },
});
