import { LocaleState } from "../document/LocaleState.ts";
import type { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { gradient, hexString } from "./snapshots/fillSnapshots.ts";
import { projectList } from "./snapshots/projectList.ts";
import { row } from "./snapshots/row.ts";
import { shape } from "./snapshots/shape.ts";
import type { SnapshotContext } from "./snapshots/SnapshotContext.ts";

/**
 * What agents read of projects. A member that doesn't apply is undefined, and isn't sent. The fonts
 * of every language must be loaded: texts are measured.
 */
export const MCPSnapshot = { projectList, project, locales, row, shape, gradient, hexString };

/** @param rowIds only these rows, when given */
function project(
  id: string,
  name: string,
  rows: readonly ScreenshotRow[],
  state: LocaleState,
  context: SnapshotContext,
  rowIds?: ReadonlySet<string>,
) {
  return {
    id,
    name,
    locales: locales(state),
    rows: rows.flatMap((model, index) =>
      !rowIds || rowIds.has(model.id) ? [row(model, index, state, context)] : [],
    ),
  };
}

function locales(state: LocaleState) {
  return state.locales.map(({ code, label }) => ({
    code,
    label,
    is_base: LocaleState.isBaseLocale(state, code),
    is_active: code === state.activeLocaleCode,
  }));
}
