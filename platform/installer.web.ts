/** A browser installs nothing: it saves the file, for whoever wants to bring it to a phone. */
export async function openInstaller(contentUri: string): Promise<void> {
  const [address = "", name = ""] = contentUri.split("#");
  const link = document.createElement("a");
  link.href = address;
  link.download = name;
  link.click();
  // The browser reads the file only after this.
  setTimeout(() => URL.revokeObjectURL(address), 60_000);
}
