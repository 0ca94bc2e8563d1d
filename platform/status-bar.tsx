import { StatusBar } from "expo-status-bar";

/** The system's status icons, dark on a light screen and light on a dark one. */
export function SystemStatusBar({ scheme }: { scheme: "light" | "dark" }) {
  return <StatusBar style={scheme === "dark" ? "light" : "dark"} />;
}
