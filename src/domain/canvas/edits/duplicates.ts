/**
 * Copies of shapes with copies of their picture files: a plan names both, the caller applies it and sees
 * to the files.
 */
import { Bounds } from "#domain/core/Bounds.ts";
import type { Point } from "#domain/core/geometry.ts";
import { newId } from "#domain/core/newId.ts";
import type { LocaleState, ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasHitTesting } from "#domain/document/shapes/CanvasHitTesting.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { mergedEntry } from "#domain/localization/overrides/sharedStrings.ts";
import { writeOverrides } from "#domain/localization/overrides/overrideWrites.ts";
import { TranslationReuse } from "#domain/localization/translations/TranslationReuse.ts";
import { withLocaleState, withRow } from "./editRow.ts";
import type { FileCopy } from "../FileCopy.ts";
import { fillImageFileName, localeFileStem } from "./pictureEdits.ts";

export interface DuplicateEntry {
  readonly source: CanvasShapeModel;
  /** The copy's id. */
  readonly id: string;
  /** The planned names, for the pictures that the source has. */
  readonly files: {
    readonly image?: string;
    readonly fill?: string;
    readonly locales: ReadonlyMap<string, string>;
  };
  /** What each language changes of the source, its translated text included. */
  readonly overrides: ReadonlyMap<string, ShapeLocaleOverride>;
}

export interface DuplicatePlan {
  readonly entries: readonly DuplicateEntry[];
  readonly copies: readonly FileCopy[];
}

/**
 * Where copies lie in the row's stack: on top of all, or right above or under their sources. Under them lie
 * copies that take the sources' place, while a drag takes the sources along. Copies that spread over other
 * screenshots are on top, where no later device hides them; those of a ground stay right above it.
 */
export type CopyDepth = "top" | "above" | "under" | "spread";

export function planDuplicates(
  sources: readonly CanvasShapeModel[],
  state?: LocaleState,
): DuplicatePlan {
  const copies: FileCopy[] = [];
  const plan = (from: string | undefined, to: string): string | undefined => {
    if (from === undefined) return undefined;
    copies.push({ from, to });
    return to;
  };
  const entries = sources.map((source): DuplicateEntry => {
    const id = newId();
    const image = plan(CanvasShapeModel.displayImageFileName(source), `${id}.png`);
    const fill = plan(source.fillImageConfig?.fileName, fillImageFileName(id));
    const locales = new Map<string, string>();
    const overrides = new Map<string, ShapeLocaleOverride>();
    for (const [code, entries] of Object.entries(state?.overrides ?? {})) {
      const own = mergedEntry(
        source,
        entries[source.id],
        entries[LocaleService.textTranslationKey(source)],
      );
      overrides.set(code, own);
      const planned = plan(
        own.overrideImageFileName || undefined,
        `${localeFileStem(id, code)}.png`,
      );
      if (planned !== undefined) locales.set(code, planned);
    }
    return { source, id, files: { image, fill, locales }, overrides };
  });
  return { entries, copies };
}

/** The plan's copies in its order, each where `place` puts it. */
export function duplicatedShapes(
  { entries }: DuplicatePlan,
  place: (source: CanvasShapeModel) => Point,
): readonly CanvasShapeModel[] {
  return entries.map(({ source, id, files }) => {
    const { fillImageConfig } = source;
    const { x, y } = place(source);
    return {
      ...CanvasShapeModel.withDisplayImageFileName(source, files.image),
      id,
      x,
      y,
      ...(fillImageConfig && {
        fillImageConfig: { ...fillImageConfig, fileName: files.fill },
      }),
    };
  });
}

/**
 * The copies in the row, each where `place` puts it. A text that the row showed once is there to say something
 * else now: what is new to its place gets words of its own, with their translations.
 */
export function insertDuplicates(
  data: ProjectData,
  rowId: string,
  plan: DuplicatePlan,
  place: (source: CanvasShapeModel) => Point,
  depth: CopyDepth = "top",
): ProjectData {
  const row = ProjectData.row(data, rowId);
  if (!row || plan.entries.length === 0) return data;
  const shapes = stacked(row, plan, duplicatedShapes(plan, place), depth);
  const inserted = withCopiedOverrides(withRow(data, { ...row, shapes }), plan);
  const leaving = plan.entries
    .filter(({ source }) => isShownOnce(row, source))
    .map(({ source, id }) => (depth === "under" ? source.id : id));
  return TranslationReuse.unlink(inserted, new Set(leaving));
}

function stacked(
  row: ScreenshotRow,
  { entries }: DuplicatePlan,
  copies: readonly CanvasShapeModel[],
  depth: CopyDepth,
): readonly CanvasShapeModel[] {
  if (depth === "top") return [...row.shapes, ...copies];
  const stack = [...row.shapes];
  for (const shape of row.shapes) {
    const own = copies.filter((_, index) => entries[index]!.source.id === shape.id);
    if (own.length === 0) continue;
    const place = depth === "spread" ? spreadPlace(row, shape) : depth;
    if (place === "top") stack.push(...own);
    else if (place === "card") {
      for (const copy of own) stack.splice(placeOnCard(row, stack, copy), 0, copy);
    } else stack.splice(stack.indexOf(shape) + (place === "under" ? 0 : 1), 0, ...own);
  }
  return stack;
}

/** What others lie on is a ground, unless it lies on a device itself, as a badge with its words does. */
function spreadPlace(row: ScreenshotRow, shape: CanvasShapeModel): "top" | "card" | "above" {
  const later = row.shapes.slice(row.shapes.indexOf(shape) + 1);
  if (!later.some((other) => touches(other, shape))) return "top";
  const carrier = carrierOf(row, shape);
  if (!carrier) return "above";
  return carrier.type === "device" ? "top" : "card";
}

/** Right above the card that is there, whose own words stay to be seen; on top where there is none. */
function placeOnCard(
  row: ScreenshotRow,
  stack: readonly CanvasShapeModel[],
  copy: CanvasShapeModel,
): number {
  const carrier = carrierOf({ ...row, shapes: [...stack, copy] }, copy);
  return carrier && carrier.type !== "device" ? stack.indexOf(carrier) + 1 : stack.length;
}

/** The device of its screenshot on which a shape lies, or else the card or badge on one. */
function carrierOf(row: ScreenshotRow, shape: CanvasShapeModel): CanvasShapeModel | undefined {
  const screenshot = ScreenshotRow.owningTemplateIndex(row, shape);
  const carriers: CanvasShapeModel[] = [];
  for (const next of row.shapes) {
    if (ScreenshotRow.owningTemplateIndex(row, next) !== screenshot) continue;
    const under = carriers.filter((other) => liesOn(next, other));
    const carrier = under.find(({ type }) => type === "device") ?? under.at(-1);
    if (next === shape) return carrier;
    if (next.type === "device" || (carrier && next.type !== "text")) carriers.push(next);
  }
  return undefined;
}

/** What only touches a badge doesn't belong to it. */
function liesOn(shape: CanvasShapeModel, carrier: CanvasShapeModel): boolean {
  if (carrier.type === "device") return touches(shape, carrier);
  const middle = { x: shape.x + shape.width / 2, y: shape.y + shape.height / 2 };
  return CanvasHitTesting.contains(middle, carrier, carrier.rotation);
}

function touches(shape: CanvasShapeModel, other: CanvasShapeModel): boolean {
  return Bounds.overlaps(CanvasShapeModel.aabb(shape), CanvasShapeModel.aabb(other));
}

function isShownOnce({ shapes }: ScreenshotRow, text: CanvasShapeModel): boolean {
  const key = LocaleService.textTranslationKey(text);
  return shapes.filter((shape) => LocaleService.textTranslationKey(shape) === key).length === 1;
}

/** What each language changed of the sources, stored for the copies as well. */
export function withCopiedOverrides(
  data: ProjectData,
  { entries: planned }: DuplicatePlan,
): ProjectData {
  if (!data.localeState) return data;
  const codes = new Set(planned.flatMap(({ overrides }) => [...overrides.keys()]));
  const state = [...codes].reduce(
    (written, code) =>
      writeOverrides(written, code, (entries) => {
        for (const { source, id, files, overrides } of planned) {
          const own = overrides.get(code) ?? {};
          // An empty name hides the base picture.
          const overrideImageFileName = files.locales.get(code) ?? own.overrideImageFileName;
          const override = { ...own, overrideImageFileName };
          const copy = { ...source, id };
          const needsString =
            own.text !== undefined && !entries.entry(LocaleService.textTranslationKey(copy));
          entries.write(copy, override, needsString ? own : undefined);
        }
      }),
    data.localeState,
  );
  return withLocaleState(data, data.localeState, state);
}
