import { Redirect } from "expo-router";

/** A link or a notification may name a screen that this version of the app doesn't have. */
export default function NotFoundScreen() {
  return <Redirect href="/" />;
}
