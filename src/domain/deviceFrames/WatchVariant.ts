import type { DeviceFrameColorGroup } from "./DeviceFrameColorGroup.ts";

/** What the colour name of a watch says about its case and band. */
export interface WatchVariant {
  readonly bandName: string;
  readonly title: string;
  readonly subtitle?: string;
  readonly selectionLabel: string;
}

export const WatchVariant = { of, byBand };

const WATCH_FINISHES = ["Black", "Natural"];
const WATCH_BANDS = ["Alpine Loop", "Milanese Loop", "Ocean Band", "Trail Loop"];

/** "Black Alpine Loop Light Blue" is a black case with a light blue band of that kind. */
function of(colorName: string): WatchVariant {
  const finish = WATCH_FINISHES.find((name) => colorName.startsWith(`${name} `));
  if (!finish) return { bandName: "Watch", title: colorName, selectionLabel: colorName };
  const rest = colorName.slice(finish.length + 1);
  const band = WATCH_BANDS.find((name) => rest.startsWith(name));
  const bandName = band ?? "Watch";
  const detail = rest.slice(band?.length ?? 0).trim();
  return {
    bandName,
    title: `${finish} Case`,
    subtitle: detail || undefined,
    selectionLabel: `${bandName} · ${finish}${detail && ` / ${detail}`}`,
  };
}

/** The colours of a watch under their bands, both in the order of the catalog. */
function byBand(
  colorGroups: readonly DeviceFrameColorGroup[],
): [bandName: string, colorGroups: DeviceFrameColorGroup[]][] {
  const bands = new Map<string, DeviceFrameColorGroup[]>();
  for (const group of colorGroups) {
    const { bandName } = of(group.name);
    bands.set(bandName, [...(bands.get(bandName) ?? []), group]);
  }
  return [...bands];
}
