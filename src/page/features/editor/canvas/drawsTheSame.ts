import type { CanvasShapeModel } from "#domain/document/records.ts";
import { ScreenshotRow } from "#domain/document/ScreenshotRow.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";

/** What a screenshot's canvas is drawn from. */
export interface TemplateCanvasProps {
  /** Resolved for the language, with what a gesture shows. */
  readonly row: ScreenshotRow;
  readonly index: number;
  readonly localeCode: string;
  readonly displayScale: number;
  readonly loader: ResourceLoader;
  /** In screen pixels. */
  readonly cornerRadius?: number;
}

/**
 * Whether a screenshot looks the same with the new inputs. Every edit makes a new row; what it
 * didn't touch are the same records as before.
 */
export function drawsTheSame(previous: TemplateCanvasProps, next: TemplateCanvasProps): boolean {
  const { row, ...inputs } = next;
  const same = (Object.keys(inputs) as (keyof typeof inputs)[]).every(
    (name) => previous[name] === next[name],
  );
  if (!same) return false;
  if (previous.row === row) return true;
  return (
    hasSameFields(previous.row, row) &&
    isSameList(shownShapes(previous.row, next.index), shownShapes(row, next.index))
  );
}

/** All fields but the shapes. */
function hasSameFields(previous: ScreenshotRow, next: ScreenshotRow): boolean {
  const names = Object.keys(next) as (keyof ScreenshotRow)[];
  return (
    names.length === Object.keys(previous).length &&
    names.every((name) => name === "shapes" || previous[name] === next[name])
  );
}

function isSameList(previous: readonly unknown[], next: readonly unknown[]): boolean {
  return previous.length === next.length && next.every((entry, i) => entry === previous[i]);
}

/** By row: the shapes of its screenshots. Every row is compared twice, first as the new one. */
const shownByRow = new WeakMap<ScreenshotRow, (readonly CanvasShapeModel[])[]>();

function shownShapes(row: ScreenshotRow, index: number): readonly CanvasShapeModel[] {
  let shown = shownByRow.get(row);
  if (!shown) shownByRow.set(row, (shown = []));
  return (shown[index] ??= ScreenshotRow.visibleShapes(row, index));
}
