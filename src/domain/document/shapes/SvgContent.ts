import type { Size } from "#domain/core/geometry.ts";
import { decimalValue } from "#domain/core/typedNumbers.ts";

export type SvgProblem = "tooLarge" | "notSvg";

/** Counted in UTF-8. */
const MAX_BYTES = 524_288;
/** The least side of a natural size, in row units. */
const MIN_SIDE = 20;
/** Artwork is clean after one round of removals, or two. */
const MAX_ROUNDS = 16;

/** The blanks before them go, too, searched from the first one only: there can be many. */
const EVENT_HANDLERS = /(?<!\s)\s+on\w+\s*=\s*(?:"[^"]*"|'[^']*')/gi;

/** The rules for artwork that enters a document as markup. */
export const SvgContent = { MAX_BYTES, sanitize, problem, viewBoxSize, naturalSize };

/** The markup without scripts and inline event handlers; nothing of one that hides them deeply. */
function sanitize(markup: string): string {
  let cleaned = markup.trim();
  // What stood around a removed part can be a script together, so this goes on until nothing goes.
  for (let round = 0; round < MAX_ROUNDS; round++) {
    const before = cleaned;
    cleaned = withoutScripts(before).replace(EVENT_HANDLERS, "");
    if (cleaned === before) return cleaned;
  }
  return "";
}

/** Stops at the last closing tag: every opening tag beyond it would search the whole rest. */
function withoutScripts(markup: string): string {
  return markup.replace(/^[\s\S]*<\/script>/i, (scripted) =>
    scripted.replace(/<script[\s\S]*?<\/script>/gi, ""),
  );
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
  const shorter = Math.min(width, height);
  // Without a side there are no proportions to keep.
  if (shorter <= 0) return { width: Math.max(width, MIN_SIDE), height: Math.max(height, MIN_SIDE) };
  const scale = Math.max(1, MIN_SIDE / shorter);
  return { width: width * scale, height: height * scale };
}
