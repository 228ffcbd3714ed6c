import type { JsonRecord } from "#domain/core/json.ts";
import { jsonText } from "#domain/core/jsonText.ts";

/** JSON Web Tokens whose keys are sorted: the same values always give the same bytes to sign. */
export const JWT = {
  signingInput: (header: JsonRecord, claims: JsonRecord): string =>
    `${base64Url(jsonText(header))}.${base64Url(jsonText(claims))}`,
  token: (signingInput: string, signature: Uint8Array): string =>
    `${signingInput}.${base64Url(signature)}`,
};

/** Base64 for addresses, without padding. */
export function base64Url(data: string | Uint8Array): string {
  return Buffer.from(data as string).toString("base64url");
}
