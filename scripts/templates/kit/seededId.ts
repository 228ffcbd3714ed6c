import { createHash } from "node:crypto";

/** An id in the form of a random one, the same for the same seed. */
export function seededId(seed: string): string {
  const hex = createHash("sha256").update(seed).digest("hex").toUpperCase();
  const variant = "89AB"[parseInt(hex[16]!, 16) % 4]!;
  return [
    hex.slice(0, 8),
    hex.slice(8, 12),
    `4${hex.slice(13, 16)}`,
    `${variant}${hex.slice(17, 20)}`,
    hex.slice(20, 32),
  ].join("-");
}
