import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { LateSpinner } from "./late-spinner";

import { CachedImage } from "@/platform/image";
import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { CentredText } from "@/shell/ui/centred-text";
import { RetryButton } from "@/shell/ui/retry-button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { uri: string; label: string; onShown: () => void };

export function StatusPhoto({ uri, label, onShown }: Props) {
  const { colors } = useTheme();
  const [attempt, setAttempt] = useState(0);
  const [phase, setPhase] = useState<"loading" | "shown" | "failed">("loading");
  const retry = () => {
    setPhase("loading");
    setAttempt((count) => count + 1);
  };
  useReloadWhenOnline(phase === "failed", retry);

  if (phase === "failed") {
    return (
      <View style={styles.failure}>
        <CentredText style={[styles.failureText, { color: colors.text0 }]}>Фото не загрузилось.</CentredText>
        <RetryButton onPress={retry} />
      </View>
    );
  }
  return (
    <View accessible role="img" aria-label={label} style={styles.picture}>
      <CachedImage
        key={attempt}
        uri={uri}
        contentFit="contain"
        onLoad={() => {
          setPhase("shown");
          onShown();
        }}
        onError={() => setPhase("failed")}
        style={StyleSheet.absoluteFill}
      />
      {phase === "loading" ? <LateSpinner /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  picture: { ...StyleSheet.absoluteFill, pointerEvents: "none" },
  // Small, so that a tap beside it leads on as always.
  failure: { flex: 1, alignItems: "center", justifyContent: "center", gap: 16, pointerEvents: "box-none" },
  failureText: {
    paddingHorizontal: 32,
    fontFamily: fonts.body,
    fontSize: 16,
    lineHeight: 24,
    pointerEvents: "none",
  },
});
