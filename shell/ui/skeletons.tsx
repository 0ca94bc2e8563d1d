import type { ReactNode } from "react";
import { StyleSheet, View, type DimensionValue, type StyleProp, type ViewStyle } from "react-native";

import { SERVICE_CARD_MIN_HEIGHT } from "./service-card-size";
import { hitTarget, radius } from "./theme";
import { useTheme } from "./use-theme";

type BlockProps = { width: DimensionValue; height: number; corner?: number };

function Block({ width, height, corner = 6 }: BlockProps) {
  const { colors } = useTheme();
  return <View style={{ width, height, borderRadius: corner, backgroundColor: colors.bg2 }} />;
}

/**
 * A placeholder in the shape of what loads; a screen reader hears only what that is. The side margins are
 * those of the screen around it, but for the two that take the place of a whole list.
 */
function Skeleton({
  label,
  style,
  children,
}: {
  label: string;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
}) {
  return (
    <View accessible role="progressbar" aria-label={label} style={style}>
      {children}
    </View>
  );
}

function Card({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) {
  const { colors } = useTheme();
  return <View style={[styles.card, { borderColor: colors.glassBorder }, style]}>{children}</View>;
}

type RowProps = {
  picture: number;
  corner: number;
  minHeight?: number;
  lines: DimensionValue[];
  end?: ReactNode;
};

function Row({ picture, corner, minHeight, lines, end }: RowProps) {
  return (
    <View style={[styles.row, { minHeight }]}>
      <Block width={picture} height={picture} corner={corner} />
      <View style={styles.lines}>
        {lines.map((width, index) => (
          <Block key={index} width={width} height={index === 0 ? 14 : 12} />
        ))}
      </View>
      {end}
    </View>
  );
}

const CONVERSATION_TITLES: DimensionValue[] = ["62%", "48%", "70%", "55%", "40%", "66%", "52%"];

export function ChatListSkeleton({ inset = true, label = "Загружаем беседы" }) {
  return (
    <Skeleton label={label} style={inset && styles.inset}>
      {CONVERSATION_TITLES.map((width) => (
        <Row key={String(width)} picture={52} corner={16} minHeight={76} lines={[width, "85%"]} />
      ))}
    </Skeleton>
  );
}

const BUBBLES: { own: boolean; width: DimensionValue; height: number }[] = [
  { own: false, width: "58%", height: 56 },
  { own: true, width: "44%", height: 40 },
  { own: false, width: "70%", height: 76 },
  { own: true, width: "52%", height: 56 },
  { own: false, width: "36%", height: 40 },
];

export function MessagesSkeleton() {
  return (
    <Skeleton label="Загружаем сообщения" style={styles.messages}>
      {BUBBLES.map(({ own, width, height }) => (
        <View key={String(width)} style={own && styles.own}>
          <Block width={width} height={height} corner={radius.md} />
        </View>
      ))}
    </Skeleton>
  );
}

export function PersonCardSkeleton() {
  return (
    <Skeleton label="Загружаем карточку" style={styles.stack}>
      <Row picture={72} corner={22} lines={["60%", "80%", "45%"]} />
      <Block width="100%" height={140} corner={radius.md} />
    </Skeleton>
  );
}

export function RequestCardSkeleton() {
  return (
    <Skeleton label="Загружаем запросы" style={styles.stack}>
      {[0, 1, 2].map((index) => (
        <Card key={index}>
          <Row picture={44} corner={14} lines={["55%", "35%"]} />
          <Block width="100%" height={44} corner={radius.sm} />
        </Card>
      ))}
    </Skeleton>
  );
}

export function TicketsSkeleton({ label = "Загружаем обращения" }) {
  return (
    <Skeleton label={label} style={styles.cards}>
      {[0, 1, 2].map((index) => (
        <Card key={index}>
          <Block width="80%" height={14} />
          <Block width="60%" height={12} />
        </Card>
      ))}
    </Skeleton>
  );
}

export function CommunityListSkeleton() {
  return (
    <Skeleton label="Загружаем общины">
      {CONVERSATION_TITLES.slice(0, 3).map((width) => (
        <Row key={String(width)} picture={48} corner={14} minHeight={64} lines={[width, "50%"]} />
      ))}
    </Skeleton>
  );
}

export function MediaListSkeleton({ label = "Загружаем записи" }) {
  return (
    <Skeleton label={label} style={styles.inset}>
      {[0, 1, 2, 3, 4].map((index) => (
        <Row key={index} picture={48} corner={radius.sm} minHeight={68} lines={["70%", "40%"]} />
      ))}
    </Skeleton>
  );
}

/** In place of a line of chips; what it will offer goes without saying. */
export function ChipsSkeleton() {
  return (
    <View aria-hidden style={[styles.chips, styles.inset]}>
      {[104, 88, 120].map((width) => (
        <Block key={width} width={width} height={hitTarget} corner={hitTarget / 2} />
      ))}
    </View>
  );
}

export function DiscoverListSkeleton() {
  return (
    <Skeleton label="Загружаем беседы общины">
      {CONVERSATION_TITLES.slice(0, 4).map((width) => (
        <Row
          key={String(width)}
          picture={48}
          corner={14}
          minHeight={68}
          lines={[width, "40%"]}
          end={<Block width={92} height={hitTarget} corner={radius.sm} />}
        />
      ))}
    </Skeleton>
  );
}

export function ServiceGridSkeleton() {
  return (
    <Skeleton label="Загружаем сервисы" style={styles.grid}>
      {[0, 1, 2, 3, 4, 5].map((index) => (
        <Card key={index} style={styles.tile}>
          <Block width={32} height={32} corner={10} />
          <Block width="72%" height={14} />
          <Block width="100%" height={12} />
          <Block width="85%" height={12} />
        </Card>
      ))}
    </Skeleton>
  );
}

const styles = StyleSheet.create({
  inset: { paddingHorizontal: 16 },
  chips: { flexDirection: "row", gap: 8 },
  stack: { gap: 16 },
  cards: { gap: 12 },
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  lines: { flex: 1, gap: 8 },
  messages: { flex: 1, justifyContent: "flex-end", gap: 8, paddingHorizontal: 16, paddingVertical: 12 },
  own: { alignItems: "flex-end" },
  card: { gap: 12, padding: 16, borderWidth: 1, borderRadius: radius.md },
  grid: { flexDirection: "row", flexWrap: "wrap", gap: 12 },
  tile: {
    flexGrow: 1,
    flexBasis: "47%",
    minHeight: SERVICE_CARD_MIN_HEIGHT,
    justifyContent: "flex-end",
    gap: 8,
  },
});
