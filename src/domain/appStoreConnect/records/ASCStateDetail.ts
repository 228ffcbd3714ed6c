import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";

/** What the store has against a picture. */
export interface ASCStateDetail {
  readonly code?: string;
  readonly message?: string;
}

export const ASCStateDetail = { decode, texts };

function decode(value: JsonValue): ASCStateDetail {
  const detail = new JsonObject(value, "StateDetail");
  return {
    code: detail.optString("code"),
    message: detail.optString("description") ?? detail.optString("message"),
  };
}

/** The store's words, or else its codes. */
function texts(details: readonly ASCStateDetail[] = []): string[] {
  return details.map(({ code, message }) => message ?? code ?? "").filter((text) => text !== "");
}
