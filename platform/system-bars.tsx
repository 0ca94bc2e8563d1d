import { NavigationBar } from "expo-navigation-bar";
import { StatusBar } from "expo-status-bar";

/** The system's status icons, and its three buttons on phones that have them: dark on a light screen, else light. */
export function SystemBars({ scheme }: { scheme: "light" | "dark" }) {
  const style = scheme === "dark" ? "light" : "dark";
  return (
    <>
      <StatusBar style={style} />
      <NavigationBar style={style} />
    </>
  );
}
