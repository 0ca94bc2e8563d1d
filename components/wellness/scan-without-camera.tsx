import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { Button } from "@/shell/ui/button";
import { PersonKeyboardAwareScroll } from "@/shell/ui/keyboard";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

import { SectionHead } from "./section-head";

type Props = { onHistory: () => void; children: ReactNode };

/** The scanner's page for as long as the camera isn't allowed. */
export function ScanWithoutCamera({ onHistory, children }: Props) {
  const { colors } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  return (
    <PersonKeyboardAwareScroll
      bottomOffset={ROOM_FOR_BUTTON}
      style={{ backgroundColor: colors.bg0 }}
      contentContainerStyle={[styles.page, { paddingTop: top + 20, paddingBottom: bottom + 24 }]}
    >
      <SectionHead title="Сканер состава" about={<About onHistory={onHistory} />} />
      {children}
    </PersonKeyboardAwareScroll>
  );
}

const ROOM_FOR_BUTTON = 120;

function About({ onHistory }: { onHistory: () => void }) {
  const { colors } = useTheme();
  return (
    <View style={styles.about}>
      <Text style={[styles.subtitle, { color: colors.text1 }]}>
        Наведите камеру на штрихкод — покажем, подходит ли продукт.
      </Text>
      <Button label="Последние проверки" onPress={onHistory} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: 16, paddingHorizontal: 16 },
  about: { gap: 12 },
  subtitle: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
});
