import { ASCDisplayType } from "../ASCDisplayType.ts";

interface RowToRank {
  readonly id: string;
  readonly label: string;
  /** None where the destination doesn't take what the row's size suggests. */
  readonly displayType?: ASCDisplayType;
}

/** The product pages or treatments that the labels of rows may name. */
export interface PageNames {
  /** The one that is planned; absent for a version. */
  readonly name?: string;
  readonly allNames: readonly string[];
}

/**
 * The rows that are on unless the user says otherwise: for each place of the destination the first
 * row that fits it. Rows named for the page come before plain ones, and variants (" — ") last.
 */
export function defaultEnabledRowIds(
  rows: readonly RowToRank[],
  pageName?: string,
  allPageNames: readonly string[] = [],
): ReadonlySet<string> {
  const names = pageName === undefined ? allPageNames : [...allPageNames, pageName];
  const ranked = [0, 1, 2].flatMap((rank) =>
    rows.filter(({ label }) => rankOf(label, names, pageName) === rank),
  );
  const claimed = new Set<string>();
  const enabled = new Set<string>();
  for (const { id, displayType } of ranked) {
    if (!displayType) continue;
    const slots = ASCDisplayType.uploadSlotKeys(displayType);
    if (slots.some((slot) => claimed.has(slot))) continue;
    for (const slot of slots) claimed.add(slot);
    enabled.add(id);
  }
  return enabled;
}

/** None for a row that is named for another page. */
function rankOf(
  label: string,
  names: readonly string[],
  pageName: string | undefined,
): number | undefined {
  const page = pageNamedBy(label, names);
  if (page !== undefined) return page === pageName ? 0 : undefined;
  return label.includes(" — ") ? 2 : 1;
}

/** The longest name that the label holds. */
function pageNamedBy(label: string, names: readonly string[]): string | undefined {
  const lowerCaseLabel = label.toLowerCase();
  return names
    .filter((name) => lowerCaseLabel.includes(name.toLowerCase()))
    .reduce<string | undefined>(
      (longest, name) => (longest === undefined || name.length > longest.length ? name : longest),
      undefined,
    );
}
