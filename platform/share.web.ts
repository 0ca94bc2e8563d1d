export async function shareText(text: string): Promise<"shared" | "dismissed" | "copied"> {
  if (typeof window.navigator.share === "function") {
    try {
      await window.navigator.share({ text });
      return "shared";
    } catch (error) {
      if (error instanceof Error && error.name === "AbortError") return "dismissed";
    }
  }
  await window.navigator.clipboard.writeText(text);
  return "copied";
}
