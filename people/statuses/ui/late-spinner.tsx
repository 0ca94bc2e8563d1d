import { useEffect, useState } from "react";
import { ActivityIndicator, StyleSheet } from "react-native";

import { useTheme } from "@/shell/ui/use-theme";

const LATE_MS = 300;

/** Over a picture that is still to come; one that comes soon enough comes without it. */
export function LateSpinner() {
  const { colors } = useTheme();
  const [late, setLate] = useState(false);
  useEffect(() => {
    const timer = setTimeout(() => setLate(true), LATE_MS);
    return () => clearTimeout(timer);
  }, []);
  return late ? (
    <ActivityIndicator size="large" color={colors.text0} style={StyleSheet.absoluteFill} />
  ) : null;
}
