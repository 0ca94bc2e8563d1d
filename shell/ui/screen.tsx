import type { ReactNode } from "react";
import { FlatList, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { PressArea } from "./press-area";
import { useScreenTopInset } from "./screen-top-inset";
import { fonts } from "./theme";
import { useTheme } from "./use-theme";

type Props = {
  title: string;
  subtitle?: string;
  children?: ReactNode;
  headerAction?: ReactNode;
  onTitleLongPress?: () => void;
};

const NO_ROWS: readonly never[] = [];

/** A titled page that scrolls as a whole. Long lists within it draw only the rows in sight. */
export function Screen({ title, subtitle, children, headerAction, onTitleLongPress }: Props) {
  const { colors } = useTheme();
  const top = useScreenTopInset();
  const { bottom } = useSafeAreaInsets();
  const heading = (
    <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
      {title}
    </Text>
  );
  return (
    <FlatList
      data={NO_ROWS}
      renderItem={null}
      keyboardShouldPersistTaps="handled"
      style={[styles.screen, { backgroundColor: colors.bg0 }]}
      contentContainerStyle={[styles.content, { paddingTop: top + 20, paddingBottom: bottom + 24 }]}
      ListHeaderComponentStyle={styles.page}
      ListHeaderComponent={
        <>
          <View style={styles.header}>
            <View style={styles.titleRow}>
              {onTitleLongPress ? (
                <PressArea
                  accessible={false}
                  tabIndex={-1}
                  onLongPress={onTitleLongPress}
                  style={styles.titleRoom}
                >
                  {heading}
                </PressArea>
              ) : (
                <View style={styles.titleRoom}>{heading}</View>
              )}
              {headerAction}
            </View>
            {subtitle ? <Text style={[styles.subtitle, { color: colors.text1 }]}>{subtitle}</Text> : null}
          </View>
          {children}
        </>
      }
    />
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { paddingHorizontal: 16 },
  page: { gap: 16 },
  header: { gap: 8 },
  titleRow: { flexDirection: "row", alignItems: "center", gap: 12 },
  titleRoom: { flex: 1 },
  title: { fontFamily: fonts.displayBold, fontSize: 24, lineHeight: 32 },
  subtitle: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
