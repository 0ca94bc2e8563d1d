import { StyleSheet, Text, View } from "react-native";

import {
  CHART_LINK_LABEL,
  describeToday,
  SITE_LOGIN_NOTE,
  TODAY_DISCLAIMER,
  type TodayState,
} from "../today-description";

import { Button } from "@/shell/ui/button";
import { Card } from "@/shell/ui/card";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  state: Extract<TodayState, { kind: "ready" }>;
  /** Null where the build doesn't lead to the site. */
  onOpenChart: (() => void) | null;
};

export function TodayCard({ state, onOpenChart }: Props) {
  const { colors } = useTheme();
  const { text, pending, facts } = describeToday(state.today);
  const note = [styles.note, { color: colors.text1 }];
  return (
    <>
      <Card style={styles.card}>
        <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
          Сегодня
        </Text>
        <Text style={pending ? note : [styles.text, { color: colors.text0 }]}>{text}</Text>
        {facts.length > 0 ? (
          <View style={[styles.facts, { borderColor: colors.glassBorder }]}>
            {facts.map(({ label, value }) => (
              <View key={label} accessible role="group" aria-label={`${label}: ${value}`}>
                <Text style={note}>{label}</Text>
                <Text style={[styles.value, { color: colors.text0 }]}>{value}</Text>
              </View>
            ))}
          </View>
        ) : null}
      </Card>
      <Text style={note}>{TODAY_DISCLAIMER}</Text>
      {onOpenChart ? (
        <View style={styles.link}>
          <Button role="link" label={CHART_LINK_LABEL} hint={SITE_LOGIN_NOTE} onPress={onOpenChart} />
          <Text style={note}>{SITE_LOGIN_NOTE}</Text>
        </View>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12 },
  title: { fontFamily: fonts.displayBold, fontSize: 20, lineHeight: 26 },
  text: { fontFamily: fonts.body, fontSize: 17, lineHeight: 26 },
  note: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  facts: { gap: 12, paddingTop: 12, borderTopWidth: 1 },
  value: { fontFamily: fonts.bodyMedium, fontSize: 15, lineHeight: 22 },
  link: { gap: 8 },
});
