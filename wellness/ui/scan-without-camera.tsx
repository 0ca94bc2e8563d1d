/*
 * Puts the scanner's title, a short explanation and the link to past checks on a scrolling section
 * page. What stands below them is up to the parent, which passes it as children.
 */
import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";

import { SectionPage } from "./section-page";

import { Button } from "@/shell/ui/button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { onHistory: () => void; children: ReactNode };

/** The scanner's page for as long as the camera isn't allowed. */
export function ScanWithoutCamera({ onHistory, children }: Props) {
  return (
    <SectionPage title="Сканер состава" about={<About onHistory={onHistory} />}>
      {children}
    </SectionPage>
  );
}

/**
 * Goes into the page's "about" slot, so it sits right under the title and above the children, with
 * the history button within reach whatever the children show.
 */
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
  about: { gap: 12 },
  subtitle: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
});
