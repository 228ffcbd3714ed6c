import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import type { TemplateRenderInput } from "#render/templates/TemplateRenderInput.ts";

/** What a screenshot's canvas is drawn from. */
export interface TemplateCanvasProps {
  /** Resolved for the language, with what a gesture shows. */
  readonly row: ScreenshotRow;
  readonly index: number;
  readonly localeCode: string;
  readonly displayScale: number;
  readonly loader: ResourceLoader;
  /** The radius in screen pixels. */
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
  return same && hasSameLook(previous.row, row, next.index);
}

const BACKGROUND: ReadonlySet<keyof ScreenshotRow> = new Set([
  "templates",
  "backgroundStyle",
  "backgroundColor",
  "gradientConfig",
  "backgroundImageConfig",
  "backgroundBlur",
  "spanBackgroundAcrossRow",
]);

/** Whether a shape that both screenshots show looks the same in both, whatever lies behind it. */
export function drawsShapesAlike(
  previous: TemplateRenderInput,
  next: TemplateRenderInput,
): boolean {
  return (
    previous.index === next.index &&
    previous.localeCode === next.localeCode &&
    hasSameFields(previous.row, next.row, BACKGROUND)
  );
}

/** Whether the same screenshot looks the same in both where no shape covers it. */
export function drawsBackgroundsAlike(
  previous: TemplateRenderInput,
  next: TemplateRenderInput,
): boolean {
  const fields = [...BACKGROUND, "templateWidth", "templateHeight"] as const;
  return (
    previous.index === next.index &&
    previous.localeCode === next.localeCode &&
    fields.every((name) => previous.row[name] === next.row[name])
  );
}

function hasSameLook(previous: ScreenshotRow, next: ScreenshotRow, index: number): boolean {
  if (previous === next) return true;
  return (
    hasSameFields(previous, next) &&
    isSameList(shownShapes(previous, index), shownShapes(next, index))
  );
}

/** All fields but the shapes and those that are ignored. */
function hasSameFields(
  previous: ScreenshotRow,
  next: ScreenshotRow,
  ignored: ReadonlySet<keyof ScreenshotRow> = new Set(),
): boolean {
  const names = Object.keys(next) as (keyof ScreenshotRow)[];
  return (
    names.length === Object.keys(previous).length &&
    names.every((name) => name === "shapes" || ignored.has(name) || previous[name] === next[name])
  );
}

export function isSameList(previous: readonly unknown[], next: readonly unknown[]): boolean {
  return previous.length === next.length && next.every((entry, i) => entry === previous[i]);
}

/** The shapes of each row's screenshots. Every row is compared twice, first as the new one. */
const shownByRow = new WeakMap<ScreenshotRow, (readonly CanvasShapeModel[])[]>();

export function shownShapes(row: ScreenshotRow, index: number): readonly CanvasShapeModel[] {
  let shown = shownByRow.get(row);
  if (!shown) shownByRow.set(row, (shown = []));
  return (shown[index] ??= ScreenshotRow.visibleShapes(row, index));
}
