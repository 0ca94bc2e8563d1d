import { StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import type { EyeLoop, EyeView } from "../eye-loop";
import { EYE_MODES, eyeModeInfo, eyeRate, type EyeMode } from "../eye-rules";

import { Button } from "@/shell/ui/button";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useRowShare } from "@/shell/ui/use-row-share";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { loop: EyeLoop; view: EyeView; onBack: () => void };

/** Large enough to be found by those who can't see them. */
export function EyeControls({ loop, view, onBack }: Props) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  return (
    <View
      style={[
        styles.sheet,
        { paddingBottom: bottom + 12, backgroundColor: colors.bg0, borderColor: colors.glassBorder },
      ]}
    >
      <View role="radiogroup" aria-label="Режим" style={styles.row}>
        {EYE_MODES.map((row) => (
          <ModeButton
            key={row.mode}
            row={row}
            selected={row.mode === view.mode}
            onPress={() => loop.switchMode(row.mode)}
          />
        ))}
      </View>
      <MainButton loop={loop} view={view} />
      <View style={styles.row}>
        <SmallButton label="Назад" onPress={onBack} />
        <SmallButton label="Повторить" hint="Ещё раз последняя фраза" onPress={() => loop.repeat()} />
        <SmallButton
          label="Темп"
          hint={`Сейчас: ${eyeRate(view.rateIndex).title.toLowerCase()}`}
          onPress={() => loop.cycleRate()}
        />
      </View>
    </View>
  );
}

function SmallButton(props: { label: string; hint?: string; onPress: () => void }) {
  const { colors } = useTheme();
  const share = useRowShare();
  const palette = { text: colors.text0, border: colors.text1 };
  return <Button {...props} palette={palette} fontSize={16} style={[styles.small, share]} />;
}

type ModeButtonProps = { row: EyeMode; selected: boolean; onPress: () => void };

function ModeButton({ row, selected, onPress }: ModeButtonProps) {
  const { colors } = useTheme();
  const share = useRowShare();
  const [fill, text] = selected ? [colors.text0, colors.bg0] : [undefined, colors.text0];
  return (
    <Touchable
      role="radio"
      aria-label={`Режим ${row.title}`}
      aria-selected={selected}
      aria-checked={selected}
      onPress={onPress}
      style={[styles.mode, share, { backgroundColor: fill, borderColor: selected ? fill : colors.text1 }]}
    >
      <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.modeTitle, { color: text }]}>
        {row.title}
      </Text>
    </Touchable>
  );
}

function MainButton({ loop, view }: Omit<Props, "onBack">) {
  const { colors } = useTheme();
  const { live } = eyeModeInfo(view.mode);
  const busy = !live && view.looking;
  const liveLabel = view.paused ? "Продолжить" : "Пауза";
  const label = live ? liveLabel : busy ? "Смотрю…" : "Что вокруг?";
  return (
    <Touchable
      aria-label={label}
      aria-busy={busy}
      onPress={() => (live ? loop.togglePause() : loop.askNow())}
      rippleColor={colors.onAccent}
      style={[styles.main, { backgroundColor: colors.magenta }]}
    >
      <Text style={[styles.mainLabel, { color: colors.onAccent }]}>{label}</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  sheet: {
    gap: 10,
    paddingTop: 12,
    paddingHorizontal: 12,
    borderTopWidth: 1,
    borderTopLeftRadius: radius.md,
    borderTopRightRadius: radius.md,
  },
  row: { flexDirection: "row", gap: 8 },
  mode: {
    minHeight: hitTarget + 20,
    paddingHorizontal: 6,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  modeTitle: { fontFamily: fonts.bodyBold, fontSize: 17 },
  main: {
    minHeight: hitTarget * 2,
    padding: 12,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: radius.md,
    overflow: "hidden",
  },
  mainLabel: { fontFamily: fonts.bodyBold, fontSize: 24, lineHeight: 32, textAlign: "center" },
  small: { minHeight: hitTarget + 8, paddingHorizontal: 6 },
});
