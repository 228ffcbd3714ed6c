/**
 * Ranks version strings and works out the one that follows. The two functions differ in
 * strictness: highest orders whatever strings it gets by numeric collation, while next gives
 * undefined unless it can read the components as whole numbers.
 */
const MAX_COMPONENTS = 3;
const collator = new Intl.Collator("en", { numeric: true });

export const ASCVersionNumber = { MAX_COMPONENTS, highest, next };

/** "4.10" is above "4.9". */
function highest(versions: readonly string[]): string | undefined {
  const [first, ...others] = versions;
  if (first === undefined) return undefined;
  return others.reduce(
    (top, version) => (collator.compare(version, top) > 0 ? version : top),
    first,
  );
}

/** "1.09" is followed by "1.10"; nothing follows what isn't made of up to three whole numbers. */
function next(version: string): string | undefined {
  const components = version.split(".");
  const values = components.map(Number);
  // The pattern is needed beside the number check, since Number("") is 0 and "1..2" would
  // otherwise pass.
  const isCounted =
    components.length <= MAX_COMPONENTS &&
    components.every((component) => /^[+-]?\d+$/.test(component)) &&
    values.every((value) => value >= 0 && Number.isSafeInteger(value));
  if (!isCounted) return undefined;
  // Only the last component grows, without a carry: "2.9" gives "2.10".
  return [...values.slice(0, -1), values.at(-1)! + 1].join(".");
}
