import type { HeaderBackButton } from "expo-router/react-navigation";
import type { ComponentProps, ReactNode } from "react";

export type BackArrowProps = ComponentProps<typeof HeaderBackButton> & { canGoBack?: boolean };

/** The phone has the header's arrow with the app, and names it in the member's language. */
export const backArrow: ((props: BackArrowProps) => ReactNode) | undefined = undefined;
