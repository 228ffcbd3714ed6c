import { textOrder } from "#domain/core/textOrder.ts";

/** Whether the version comes after the other one, as semantic versions are ordered. */
export function isNewerVersion(version: string, than: string): boolean {
  return compare(partsOf(version), partsOf(than)) > 0;
}

interface Version {
  readonly numbers: readonly string[];
  /** Absent in a release, which comes after all of its pre-releases. */
  readonly preRelease: readonly string[] | undefined;
}

function partsOf(version: string): Version {
  const [withoutBuild = ""] = version.replace(/^v/, "").split("+");
  const [numbers = "", ...preRelease] = withoutBuild.split("-");
  return {
    numbers: numbers.split("."),
    preRelease: preRelease.length > 0 ? preRelease.join("-").split(".") : undefined,
  };
}

function compare(a: Version, b: Version): number {
  const order = compareLists(a.numbers, b.numbers);
  if (order !== 0) return order;
  if (!a.preRelease || !b.preRelease) return Number(!a.preRelease) - Number(!b.preRelease);
  return compareLists(a.preRelease, b.preRelease);
}

function compareLists(a: readonly string[], b: readonly string[]): number {
  for (let index = 0; index < Math.min(a.length, b.length); index += 1) {
    const order = compareParts(a[index]!, b[index]!);
    if (order !== 0) return order;
  }
  return a.length - b.length;
}

/** Numbers by their value and before words; words by their characters. */
function compareParts(a: string, b: string): number {
  const [isNumberA, isNumberB] = [/^\d+$/.test(a), /^\d+$/.test(b)];
  if (isNumberA && isNumberB) return Number(a) - Number(b);
  if (isNumberA !== isNumberB) return isNumberA ? -1 : 1;
  return textOrder(a, b);
}
