import { type KeyObject, verify } from "node:crypto";

export interface TokenParts {
  readonly header: Readonly<Record<string, unknown>>;
  readonly claims: Readonly<Record<string, unknown>>;
}

/** What a JSON Web Token says; undefined unless the key's owner signed it. */
export function readToken(token: string, publicKey: KeyObject): TokenParts | undefined {
  const [header = "", claims = "", signature = ""] = token.split(".");
  const isSigned = verify(
    "sha256",
    Buffer.from(`${header}.${claims}`),
    // Elliptic curves only: the two numbers as they are.
    { key: publicKey, dsaEncoding: "ieee-p1363" },
    Buffer.from(signature, "base64url"),
  );
  if (!isSigned) return undefined;
  const parsed = (text: string): Record<string, unknown> =>
    JSON.parse(Buffer.from(text, "base64url").toString()) as Record<string, unknown>;
  return { header: parsed(header), claims: parsed(claims) };
}

/** Whether the token is in force, and for no longer than the store allows. */
export function isInForce(
  { claims }: TokenParts,
  longestSeconds: number,
  time = Date.now(),
): boolean {
  const [issued, expires, now] = [Number(claims["iat"]), Number(claims["exp"]), time / 1000];
  return issued <= now && expires > now && expires - now < longestSeconds;
}
