import { useEffect, useRef, useState } from "react";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { renderPreviewTile } from "#render/exports/renderShowcase.ts";
import { nextTurn } from "#render/nextTurn.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import { resourcesFor } from "../canvas/drawing/resourcesFor.ts";

/** A row's drawn screenshots, by their ids. */
export type Tiles = ReadonlyMap<string, OffscreenCanvas>;

/** The whole row as the language shows it, also the screenshots that the sheet leaves out. */
export type ResolveRow = (rowId: string) => ScreenshotRow | undefined;

/** Tiles are drawn at scales of whole twentieths, so that few changes of the size need new ones. */
const BUCKETS = 20;

const NOTHING_DRAWN = { key: "", bucket: 0 };

/**
 * The screenshots of `row`, drawn at least at the wanted scale; absent until the first are there.
 * None is drawn while nobody can see them.
 */
export function useTiles(
  row: ScreenshotRow,
  isNear: boolean,
  wantedScale: number,
  localeCode: string,
  res: ResourceLoader,
  resolveRow: ResolveRow,
): Tiles | undefined {
  const [tiles, setTiles] = useState<Tiles>();
  const last = useRef({ ...NOTHING_DRAWN, job: 0 });
  const shownIds = row.templates.map(({ id }) => id).join(",");

  useEffect(() => {
    if (!isNear) return;
    const bucket = Math.max(1, Math.round(wantedScale * BUCKETS));
    const key = `${row.id}|${shownIds}|${localeCode}`;
    // Sharper tiles than needed serve as well.
    if (key === last.current.key && bucket <= last.current.bucket) return;
    const job = last.current.job + 1;
    last.current = { key, bucket, job };
    const isLatest = () => last.current.job === job;

    const draw = async () => {
      const whole = resolveRow(row.id);
      if (!whole) return;
      const scale = bucket / BUCKETS;
      const drawn = new Map<string, OffscreenCanvas>();
      for (const id of shownIds.split(",")) {
        const index = whole.templates.findIndex((template) => template.id === id);
        if (index < 0) continue;
        const input = { row: whole, index, localeCode };
        const tile = await renderPreviewTile(input, resourcesFor(res, input, scale), scale);
        if (!isLatest()) return;
        drawn.set(id, tile);
        await nextTurn();
      }
      if (isLatest()) setTiles(drawn);
    };
    draw().catch((error: unknown) => {
      console.error(`The showcase preview of row "${row.label}" couldn't be drawn`, error);
      // Or the next change would find it drawn already, and the preview would stay blank.
      if (isLatest()) last.current = { ...NOTHING_DRAWN, job };
    });
  }, [row.id, row.label, isNear, shownIds, wantedScale, localeCode, res, resolveRow]);

  // A preview that has gone needs no further tiles.
  useEffect(
    () => () => {
      last.current = { ...NOTHING_DRAWN, job: last.current.job + 1 };
    },
    [],
  );
  return tiles;
}
