import { type Alignment, type CenterAxis, ShapeArrange } from "../canvas/ShapeArrange.ts";
import type { ProjectData } from "../document/ProjectData.ts";

interface Arrangement {
  /** How many unlocked shapes it takes. */
  readonly least: number;
  readonly place: (
    data: ProjectData,
    rowId: string,
    ids: ReadonlySet<string>,
    localeCode: string,
  ) => ProjectData;
}

/** How agents may arrange shapes, in the order in which they are told. */
export const ARRANGEMENTS = {
  align_left: aligned("left"),
  align_center: aligned("centerH"),
  align_right: aligned("right"),
  align_top: aligned("top"),
  align_middle: aligned("centerV"),
  align_bottom: aligned("bottom"),
  distribute_horizontally: aligned("distributeH", 3),
  distribute_vertically: aligned("distributeV", 3),
  center_in_column: centered("both"),
  center_in_column_horizontally: centered("horizontally"),
  center_in_column_vertically: centered("vertically"),
};

export const ARRANGE_ACTIONS = Object.keys(ARRANGEMENTS) as (keyof typeof ARRANGEMENTS)[];

function aligned(alignment: Alignment, least = 2): Arrangement {
  return {
    least,
    place: (data, rowId, ids, code) => ShapeArrange.align(data, rowId, ids, alignment, code),
  };
}

function centered(axis: CenterAxis): Arrangement {
  return {
    least: 0,
    place: (data, rowId, ids, code) => ShapeArrange.center(data, rowId, ids, axis, code),
  };
}
