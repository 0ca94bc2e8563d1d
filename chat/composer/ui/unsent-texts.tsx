import { ScrollView, StyleSheet, Text, View } from "react-native";

import { CloseButton } from "../../ui/close-button";
import type { Composer } from "../composer";
import type { UnsentText } from "../composer-state";
import { WarningText } from "./warning-text";

import { copyText } from "@/platform/clipboard";
import { useStore } from "@/shell/store";
import { Button } from "@/shell/ui/button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Texts that failed while the member typed on, with the ways to save them. */
export function UnsentTexts({ composer }: { composer: Composer }) {
  const { unsent, editing } = useStore(composer);
  const recording = useStore(composer.recording);
  if (unsent.length === 0) return null;
  return (
    <View style={styles.list}>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.listContent}>
        {unsent.map((text) => (
          <Unsent key={text.id} unsent={text} composer={composer} hasField={!editing && !recording} />
        ))}
      </ScrollView>
    </View>
  );
}

type UnsentProps = {
  unsent: UnsentText;
  composer: Composer;
  /** The field is free to take the text. */
  hasField: boolean;
};

function Unsent({ unsent: { id, notice, text }, composer, hasField }: UnsentProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.unsent}>
      <View style={[styles.texts, { borderStartColor: colors.warning }]}>
        <WarningText>{notice}</WarningText>
        <Text numberOfLines={3} style={[styles.text, { color: colors.text0 }]}>
          {text}
        </Text>
        <View style={styles.actions}>
          {hasField ? (
            <Button
              label="Вернуть"
              spokenLabel="Вернуть текст в поле"
              fontSize={13}
              onPress={() => composer.restoreUnsent(id)}
            />
          ) : null}
          <Button
            label="Скопировать"
            fontSize={13}
            onPress={() => void copyText(text).catch(() => undefined)}
          />
        </View>
      </View>
      <CloseButton label="Убрать" onPress={() => composer.forgetUnsent(id)} />
    </View>
  );
}

const styles = StyleSheet.create({
  list: { flexShrink: 1, maxHeight: 200 },
  listContent: { gap: 8 },
  unsent: { flexDirection: "row", alignItems: "flex-start", gap: 8 },
  texts: { flex: 1, gap: 2, marginStart: 4, paddingStart: 10, borderStartWidth: 3 },
  text: { fontFamily: fonts.body, fontSize: 15, lineHeight: 21 },
  actions: { flexDirection: "row", flexWrap: "wrap", gap: 8, marginTop: 6 },
});
