import { isJsonRecord, type JsonValue } from "#domain/core/json.ts";

/** What App Store Connect says of a refusal: a line for each of its errors. */
export function extractErrorMessage(body: string): string | undefined {
  const lines = errorsOf(body).map((error) => {
    const { title, detail } = isJsonRecord(error) ? error : {};
    const texts = [title, detail].filter((text) => typeof text === "string");
    return texts.join(": ").replace(".: ", ": ");
  });
  return lines.filter((line) => line !== "").join("\n") || undefined;
}

function errorsOf(body: string): readonly JsonValue[] {
  try {
    const answer = JSON.parse(body) as JsonValue;
    const errors = isJsonRecord(answer) ? answer["errors"] : undefined;
    return Array.isArray(errors) ? errors : [];
  } catch {
    return [];
  }
}
