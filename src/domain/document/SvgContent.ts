import type { Size } from "../core/geometry.ts";
import { decimalValue } from "../core/typedNumbers.ts";

export type SvgProblem = "tooLarge" | "notSvg";

/** In UTF-8. */
const MAX_BYTES = 524_288;
/** The least side of a natural size, in row units. */
const MIN_SIDE = 20;

/** The rules for artwork that enters a document as markup. */
export const SvgContent = { MAX_BYTES, sanitize, problem, viewBoxSize, naturalSize };

/** The markup without scripts and inline event handlers. */
function sanitize(markup: string): string {
  let cleaned = markup.trim();
  let before: string;
  // What stood around a removed part can be a script together, so this goes on until nothing goes.
  do {
    before = cleaned;
    cleaned = before
      .replace(/<script[\s\S]*?<\/script>/gi, "")
      .replace(/\s+on\w+\s*=\s*(?:"[^"]*"|'[^']*')/gi, "");
  } while (cleaned !== before);
  return cleaned;
}

/** Why trimmed markup is refused, if it is. */
function problem(markup: string): SvgProblem | undefined {
  if (new TextEncoder().encode(markup).length > MAX_BYTES) return "tooLarge";
  return markup.includes("<svg") ? undefined : "notSvg";
}

function viewBoxSize(markup: string): Size | undefined {
  const numbers = (/viewBox\s*=\s*["']([^"']+)["']/.exec(markup)?.[1] ?? "")
    .split(/[\s,]+/)
    .map(decimalValue)
    .filter((number) => number !== undefined);
  const [, , width, height] = numbers;
  return numbers.length === 4 ? { width: width!, height: height! } : undefined;
}

/** The size that artwork takes, `decoded` being the one at which it decoded as a picture. */
function naturalSize(markup: string, decoded: Size): Size {
  const { width, height } = viewBoxSize(markup) ?? decoded;
  return { width: Math.max(width, MIN_SIDE), height: Math.max(height, MIN_SIDE) };
}
