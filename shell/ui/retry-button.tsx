import { StyleSheet } from "react-native";

import { Button, type ButtonProps } from "./button";

type Props = Pick<ButtonProps, "onPress" | "busy" | "disabled"> & { label?: string };

/** The bordered secondary button: under an error it repeats the load. */
export function RetryButton({ label = "Повторить", ...rest }: Props) {
  return <Button label={label} {...rest} style={styles.button} />;
}

const styles = StyleSheet.create({ button: { paddingHorizontal: 20 } });
