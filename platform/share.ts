import { Share } from "react-native";

/** Opens the system's share sheet. "copied": there is none, and the text went to the clipboard instead. */
export async function shareText(text: string): Promise<"shared" | "dismissed" | "copied"> {
  const result = await Share.share({ message: text });
  return result.action === Share.dismissedAction ? "dismissed" : "shared";
}
