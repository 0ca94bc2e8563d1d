import * as Crypto from "expo-crypto";

export function randomBytes(count: number): Uint8Array {
  return Crypto.getRandomBytes(count);
}

/** Standard Base64 of the SHA-256 digest of a text. */
export function sha256Base64(text: string): Promise<string> {
  return Crypto.digestStringAsync(Crypto.CryptoDigestAlgorithm.SHA256, text, {
    encoding: Crypto.CryptoEncoding.BASE64,
  });
}

export function randomUuid(): string {
  return Crypto.randomUUID();
}
