import type { ASCApp } from "./records/ASCApp.ts";

/** The lowest score that counts as a match. */
const MATCH_THRESHOLD = 0.6;
/** Added to the score when one name contains the other. */
const CONTAINMENT_BONUS = 0.2;

/** Guesses from its name which app of the account a project is for. */
export const AppStoreConnectAppMatcher = { closestApp, normalizedName, levenshtein };

function closestApp(projectName: string, apps: readonly ASCApp[]): ASCApp | undefined {
  const target = normalizedName(projectName);
  if (target === "") return undefined;
  let closest: ASCApp | undefined;
  let highest = -Infinity;
  for (const app of apps) {
    const name = normalizedName(app.attributes.name);
    if (name === "") continue;
    const score = similarity(name, target);
    if (score > highest) [closest, highest] = [app, score];
  }
  return highest >= MATCH_THRESHOLD ? closest : undefined;
}

function similarity(a: string, b: string): number {
  const [from, to] = [[...a], [...b]];
  const bonus = a.includes(b) || b.includes(a) ? CONTAINMENT_BONUS : 0;
  return 1 - levenshtein(from, to) / Math.max(from.length, to.length) + bonus;
}

/** Letters, marks and digits alone, in lower case. */
function normalizedName(name: string): string {
  return name.toLowerCase().replace(/[^\p{L}\p{M}\p{N}]/gu, "");
}

/** How many characters must be inserted, deleted or replaced to make the one text the other. */
function levenshtein(a: readonly string[], b: readonly string[]): number {
  let previous = Array.from({ length: b.length + 1 }, (_, index) => index);
  for (const [i, character] of a.entries()) {
    const current = [i + 1];
    for (const [j, other] of b.entries()) {
      const replaced = previous[j]! + (character === other ? 0 : 1);
      current.push(Math.min(replaced, previous[j + 1]! + 1, current[j]! + 1));
    }
    previous = current;
  }
  return previous[b.length]!;
}
