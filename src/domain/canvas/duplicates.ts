/**
 * Copies of shapes with copies of their picture files: a plan names the copies, the caller copies
 * the files, and the plan is applied with the names that were written. A copy whose file was not
 * written shares its source's.
 */
import type { Point } from "../core/geometry.ts";
import { newId } from "../core/newId.ts";
import { CanvasShapeModel } from "../document/CanvasShapeModel.ts";
import type { LocaleState } from "../document/LocaleState.ts";
import { ProjectData } from "../document/ProjectData.ts";
import { writeAllOverrides } from "../localization/overrideWrites.ts";
import { withLocaleState, withRow } from "./editRow.ts";
import { fillImageFileName, localeFileStem } from "./pictureEdits.ts";

/** Of a file among the project's resources, by names. */
export interface FileCopy {
  readonly from: string;
  readonly to: string;
}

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
}

export interface DuplicatePlan {
  readonly entries: readonly DuplicateEntry[];
  readonly copies: readonly FileCopy[];
}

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
    for (const [code, overrides] of Object.entries(state?.overrides ?? {})) {
      const own = overrides[source.id]?.overrideImageFileName;
      const planned = plan(own, `${localeFileStem(id, code)}.png`);
      if (planned !== undefined) locales.set(code, planned);
    }
    return { source, id, files: { image, fill, locales } };
  });
  return { entries, copies };
}

export function duplicatedShape(
  entry: DuplicateEntry,
  position: Point,
  copied: ReadonlySet<string>,
): CanvasShapeModel {
  const { source, id, files } = entry;
  const image = written(files.image, copied) ?? CanvasShapeModel.displayImageFileName(source);
  const { fillImageConfig } = source;
  return {
    ...CanvasShapeModel.withDisplayImageFileName(source, image),
    id,
    x: position.x,
    y: position.y,
    ...(fillImageConfig && {
      fillImageConfig: {
        ...fillImageConfig,
        fileName: written(files.fill, copied) ?? fillImageConfig.fileName,
      },
    }),
  };
}

function written(planned: string | undefined, copied: ReadonlySet<string>): string | undefined {
  return planned !== undefined && copied.has(planned) ? planned : undefined;
}

/** What each language stored for the sources, stored for the copies as well. */
function copyShapeOverrides(
  state: LocaleState,
  planned: readonly DuplicateEntry[],
  copied: ReadonlySet<string>,
): LocaleState {
  return writeAllOverrides(state, (entries, localeCode) => {
    for (const { source, id, files } of planned) {
      const own = entries.entry(source.id);
      if (!own) continue;
      const picture = written(files.locales.get(localeCode), copied);
      entries.replace(id, {
        ...own,
        overrideImageFileName: picture ?? own.overrideImageFileName,
      });
    }
  });
}

/** The copies on top of the row's stack, each where `place` puts it. */
export function insertDuplicates(
  data: ProjectData,
  rowId: string,
  plan: DuplicatePlan,
  place: (source: CanvasShapeModel) => Point,
  copied: ReadonlySet<string>,
): ProjectData {
  const row = ProjectData.row(data, rowId);
  if (!row || plan.entries.length === 0) return data;
  const copies = plan.entries.map((entry) => duplicatedShape(entry, place(entry.source), copied));
  const edited = withRow(data, { ...row, shapes: [...row.shapes, ...copies] });
  return withCopiedOverrides(edited, plan, copied);
}

export function withCopiedOverrides(
  data: ProjectData,
  plan: DuplicatePlan,
  copied: ReadonlySet<string>,
): ProjectData {
  if (!data.localeState) return data;
  const state = copyShapeOverrides(data.localeState, plan.entries, copied);
  return withLocaleState(data, data.localeState, state);
}
