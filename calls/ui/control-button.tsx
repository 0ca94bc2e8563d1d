/*
 * Builds the round buttons of a call on one shared disc, which handles the press, the haptic tick
 * and the shape. ControlButton maps its active flag to a fill and to the selected state, while
 * HangUpButton fixes colour and icon and lets its size be changed. The sizes also add up to an
 * exported height, with which other layouts can reserve room for the controls.
 */
import type { ReactNode } from "react";
import { StyleSheet } from "react-native";

import { CallIcon } from "./call-icon";

import { confirmTap } from "@/shell/ui/haptics";
import { hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  label: string;
  /** What it stands for is on. */
  active?: boolean;
  onPress: () => void;
  children: ReactNode;
};

/** One of the round buttons of a call. */
export function ControlButton({ active = false, ...rest }: Props) {
  const { colors } = useTheme();
  return (
    <CallDisc
      {...rest}
      selected={active}
      size={CONTROL_SIZE}
      fill={active ? colors.bg2 : colors.glass}
      border={colors.text2}
    />
  );
}

type HangUpProps = { label?: string; size?: number; onPress: () => void };

/** Larger and in colour: nobody should have to look for it. */
export function HangUpButton({ label = "Завершить звонок", size = HANG_UP_SIZE, onPress }: HangUpProps) {
  const { colors } = useTheme();
  return (
    <CallDisc
      label={label}
      size={size}
      fill={colors.magenta}
      border={colors.magenta}
      rippleColor={colors.onAccent}
      onPress={onPress}
    >
      <CallIcon name="hang-up" color={colors.onAccent} size={26} />
    </CallDisc>
  );
}

type DiscProps = Omit<Props, "active"> & {
  /**
   * Left undefined by HangUpButton, which is a plain action and has no on or off to announce.
   */
  selected?: boolean;
  size: number;
  fill: string;
  border: string;
  rippleColor?: string;
  /** It answers presses, but can't do what it is there for. */
  dimmed?: boolean;
};

export function CallDisc({
  label,
  selected,
  size,
  fill,
  border,
  rippleColor,
  dimmed,
  onPress,
  children,
}: DiscProps) {
  // Half the size as radius makes the square a circle, whatever size is passed.
  return (
    <Touchable
      aria-label={label}
      aria-selected={selected}
      borderless
      rippleColor={rippleColor}
      onPress={() => {
        confirmTap();
        onPress();
      }}
      style={[
        styles.disc,
        { width: size, height: size, borderRadius: size / 2, backgroundColor: fill, borderColor: border },
        dimmed && styles.dimmed,
      ]}
    >
      {children}
    </Touchable>
  );
}

/**
 * The components above read these sizes only when they render, by which time the module has been
 * fully evaluated.
 */
const CONTROL_SIZE = hitTarget + 12;
const HANG_UP_SIZE = hitTarget + 20;

/** How high the controls stand, one above the other. */
export const CONTROLS_GAP = 24;
/**
 * With a hitTarget of 48 this is 60 + 24 + 68 = 152. Change a size or the gap here, and the
 * reserved height follows.
 */
export const CONTROLS_HEIGHT = CONTROL_SIZE + CONTROLS_GAP + HANG_UP_SIZE;

const styles = StyleSheet.create({
  disc: { alignItems: "center", justifyContent: "center", borderWidth: 1 },
  dimmed: { opacity: 0.6 },
});
