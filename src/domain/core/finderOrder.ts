const collator = new Intl.Collator(undefined, { numeric: true, sensitivity: "base" });

/** Orders names for people: numbers by value, case and accents ignored. */
export function finderOrder(a: string, b: string): number {
  return collator.compare(a, b);
}
