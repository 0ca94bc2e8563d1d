import { useWindowDimensions, type ViewStyle } from "react-native";

/**
 * The share of a row that one of its buttons takes: as much as the next one's. With larger letters the long words get
 * the room that the short ones leave, or they would be broken in two; `byLabel` gives it to them always.
 */
export function useRowShare({ byLabel = false } = {}): ViewStyle {
  const { fontScale } = useWindowDimensions();
  return { flexGrow: 1, flexShrink: 1, flexBasis: byLabel || fontScale > 1 ? "auto" : 0 };
}
