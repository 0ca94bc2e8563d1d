import { useWindowDimensions } from "react-native";

/** So many lines a name in a list may take: larger letters leave too little room for it on one. */
export function useNameLines(): 1 | 2 {
  return useWindowDimensions().fontScale > 1.2 ? 2 : 1;
}
