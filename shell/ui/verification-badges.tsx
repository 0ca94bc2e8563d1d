import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";

import { LineIcon } from "./line-icon";
import { fonts } from "./theme";
import { useTheme } from "./use-theme";

export type VerificationBadge = "devotee" | "photo";
type VerifiedRecord = { isVerifiedDevotee?: boolean | null; isPhotoVerified?: boolean | null };

export const VERIFICATION_BADGE_LABELS: Readonly<Record<VerificationBadge, string>> = {
  devotee: "Вайшнав подтверждён администрацией",
  photo: "Фото проверено администрацией",
};

export function visibleVerificationBadges(record: VerifiedRecord): VerificationBadge[] {
  const badges: VerificationBadge[] = [];
  if (record.isVerifiedDevotee === true) badges.push("devotee");
  if (record.isPhotoVerified === true) badges.push("photo");
  return badges;
}

/** What the badges say, for the spoken label of the row or card around them. */
export function verificationA11yParts(record: VerifiedRecord): string[] {
  return visibleVerificationBadges(record).map((badge) => VERIFICATION_BADGE_LABELS[badge]);
}

type Variant = "inline" | "dot";

export function VerifiedBadge({ variant = "inline" }: { variant?: Variant }) {
  const { colors } = useTheme();
  const label = VERIFICATION_BADGE_LABELS.devotee;
  if (variant === "dot") return <VerifiedDot label={label} />;
  return (
    <InlineBadge label={label} text="Проверен" accent={colors.cyan}>
      <CheckShieldIcon size={12} color={colors.cyan} />
    </InlineBadge>
  );
}

export function PhotoVerifiedBadge({ variant = "inline" }: { variant?: Variant }) {
  const { colors } = useTheme();
  const label = VERIFICATION_BADGE_LABELS.photo;
  if (variant === "dot") {
    return (
      <Dot label={label} accent={colors.gold}>
        <CameraCheckIcon size={11} color={colors.bg0} />
      </Dot>
    );
  }
  return (
    <InlineBadge label={label} text="Фото" accent={colors.gold}>
      <CameraCheckIcon size={12} color={colors.gold} />
    </InlineBadge>
  );
}

type VerifiedDotProps = {
  label: string;
  /** What stands around it says it already, so a screen reader skips it. */
  decorative?: boolean;
};

export function VerifiedDot({ label, decorative = false }: VerifiedDotProps) {
  const { colors } = useTheme();
  return (
    <Dot label={decorative ? null : label} accent={colors.cyan}>
      <CheckShieldIcon size={11} color={colors.bg0} />
    </Dot>
  );
}

function Dot({ label, accent, children }: { label: string | null; accent: string; children: ReactNode }) {
  const spoken = label === null ? { "aria-hidden": true } : spokenAs(label);
  return (
    <View {...spoken} style={[styles.dot, { backgroundColor: accent }]}>
      {children}
    </View>
  );
}

type InlineBadgeProps = { label: string; text: string; accent: string; children: ReactNode };

function InlineBadge({ label, text, accent, children }: InlineBadgeProps) {
  const { colors } = useTheme();
  return (
    <View {...spokenAs(label)} style={[styles.inline, { borderColor: accent, backgroundColor: colors.bg1 }]}>
      {children}
      <Text style={[styles.text, { color: colors.text0 }]}>{text}</Text>
    </View>
  );
}

/** One element to a screen reader, whatever stands inside. */
function spokenAs(label: string) {
  return { accessible: true, role: "img", "aria-label": label } as const;
}

type IconProps = { size: number; color: string };

export function CheckShieldIcon(props: IconProps) {
  return (
    <LineIcon
      {...props}
      strokeWidth={2.5}
      path="M12 2.5 20 5.5V11.5C20 16.3 16.8 19.9 12 21.8 7.2 19.9 4 16.3 4 11.5V5.5ZM8.3 11.9 11 14.6 15.8 9.4"
    />
  );
}

export function CameraCheckIcon(props: IconProps) {
  return (
    <LineIcon
      {...props}
      strokeWidth={2.5}
      path="M2.5 19.5V7.5H7L9 4H15L17 7.5H21.5V19.5ZM8.3 13.1 11 15.8 15.8 10.6"
    />
  );
}

const styles = StyleSheet.create({
  dot: { width: 20, height: 20, borderRadius: 10, alignItems: "center", justifyContent: "center" },
  inline: {
    flexDirection: "row",
    alignItems: "center",
    alignSelf: "flex-start",
    gap: 4,
    paddingHorizontal: 8,
    paddingVertical: 3,
    borderWidth: 1,
    borderRadius: 999,
  },
  text: { fontFamily: fonts.bodySemiBold, fontSize: 12, lineHeight: 16 },
});
