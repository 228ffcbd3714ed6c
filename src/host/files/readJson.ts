import { basename } from "node:path";
import { failureText } from "#domain/core/failureText.ts";
import type { JsonValue } from "#domain/core/json.ts";
import { readPlainText } from "./readPlainText.ts";

/** The file's parsed content. The failure names a file that isn't JSON, so that it can be found. */
export async function readJson(file: string): Promise<JsonValue> {
  const text = await readPlainText(file);
  try {
    return JSON.parse(text) as JsonValue;
  } catch (error) {
    throw new Error(`"${basename(file)}" is damaged: ${failureText(error)}`, { cause: error });
  }
}
