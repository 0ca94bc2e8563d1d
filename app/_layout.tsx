/** A screen opened by a link has the tabs beneath it, so going back lands there. */
export const unstable_settings = { anchor: "(tabs)" };

export { AppFailure as ErrorBoundary } from "@/root/app-failure";
export { RootLayout as default } from "@/root/root-layout";
