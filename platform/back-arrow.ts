import type { ImageSourcePropType } from "react-native";

/** The phone has the header's arrow with the app. */
export const backArrow: ImageSourcePropType | undefined = undefined;
