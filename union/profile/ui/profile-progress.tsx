import { StyleSheet, Text, useWindowDimensions, View } from "react-native";

import type { UnionCompleteness } from "../../records";
import type { ProfileAutosaveState } from "../profile-autosave";
import { progressHint, progressTone } from "../profile-draft-texts";

import { Card } from "@/shell/ui/card";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type SaveState = ProfileAutosaveState["saveState"];

const SAVE_STATE_TEXTS: Readonly<Record<SaveState, string>> = {
  idle: "",
  saving: "Сохранение…",
  saved: "Сохранено",
  error: "Не удалось сохранить",
};

/** For two lines, which the longest of them takes on a narrow phone. It stays free: the form would jump with every save. */
const STATE_ROOM = { width: 90, height: 32 };

type Props = { completeness: UnionCompleteness; saveState: SaveState };

/** How far the profile has come, and whether what was changed is saved. */
export function ProfileProgress({ completeness, saveState }: Props) {
  const { colors } = useTheme();
  const { fontScale } = useWindowDimensions();
  const { percent } = completeness;
  return (
    <Card style={styles.card}>
      <View style={styles.heading}>
        <Text style={[styles.title, { color: colors.text0 }]}>{`Заполнена на ${percent}%`}</Text>
        <View
          style={[
            styles.state,
            { flexBasis: STATE_ROOM.width * fontScale, minHeight: STATE_ROOM.height * fontScale },
          ]}
        >
          <Text
            accessibilityLiveRegion="polite"
            style={[styles.stateText, { color: saveState === "error" ? colors.danger : colors.text1 }]}
          >
            {SAVE_STATE_TEXTS[saveState]}
          </Text>
        </View>
      </View>
      <View
        accessible
        role="progressbar"
        aria-label="Заполненность анкеты"
        aria-valuemin={0}
        aria-valuemax={100}
        aria-valuenow={percent}
        style={[styles.track, { backgroundColor: colors.bg2 }]}
      >
        <View
          style={[styles.bar, { width: `${percent}%`, backgroundColor: colors[progressTone(percent)] }]}
        />
      </View>
      <Text style={[styles.hint, { color: colors.text1 }]}>{progressHint(completeness)}</Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 10 },
  heading: { flexDirection: "row", flexWrap: "wrap", alignItems: "center", columnGap: 12 },
  title: { fontFamily: fonts.bodyBold, fontSize: 17, lineHeight: 24 },
  state: { flexGrow: 1, flexShrink: 1, justifyContent: "center" },
  stateText: { textAlign: "right", fontFamily: fonts.bodyMedium, fontSize: 13, lineHeight: 16 },
  track: { height: 8, borderRadius: 4, overflow: "hidden" },
  bar: { height: 8, borderRadius: 4 },
  hint: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
