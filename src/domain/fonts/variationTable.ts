import { faceWeight } from "./faceWeight.ts";
import { fontTag } from "./tableDirectory.ts";

const WEIGHT_AXIS = fontTag("wght");

/** Where a variable font keeps its axes and named instances. */
export interface VariationTable {
  readonly axesOffset: number;
  readonly axisCount: number;
  readonly axisSize: number;
  readonly instanceCount: number;
  readonly instanceSize: number;
}

/** The id in place of a name that an instance lacks. */
const NO_NAME = 0xffff;

/** An instance as its record gives it: names by their ids in the name table. */
export interface InstanceRecord {
  readonly styleNameId: number;
  readonly postScriptNameId: number;
  readonly weight: number;
}

export function variationTable(view: DataView, offset: number): VariationTable {
  return {
    axesOffset: offset + view.getUint16(offset + 4),
    axisCount: view.getUint16(offset + 8),
    axisSize: view.getUint16(offset + 10),
    instanceCount: view.getUint16(offset + 12),
    instanceSize: view.getUint16(offset + 14),
  };
}

/** -1 when the font does not vary in weight. */
function weightAxisIndex(view: DataView, table: VariationTable): number {
  for (let index = 0; index < table.axisCount; index++) {
    if (view.getUint32(table.axesOffset + index * table.axisSize) === WEIGHT_AXIS) return index;
  }
  return -1;
}

/** The lightest and the heaviest weight, as a font face takes them: "100 900". */
export function variableWeightRange(view: DataView, table: VariationTable): string | undefined {
  const index = weightAxisIndex(view, table);
  if (index < 0) return undefined;
  const axis = table.axesOffset + index * table.axisSize;
  return `${faceWeight(fixed(view, axis + 4))} ${faceWeight(fixed(view, axis + 12))}`;
}

/** Gives them in file order, up to the first that runs past the end; none without a weight axis. */
export function instanceRecords(view: DataView, table: VariationTable): InstanceRecord[] {
  const records: InstanceRecord[] = [];
  const weightIndex = weightAxisIndex(view, table);
  if (weightIndex < 0) return records;
  const coordinatesEnd = 4 + 4 * table.axisCount;
  const hasPostScriptNames = table.instanceSize >= coordinatesEnd + 2;
  const start = table.axesOffset + table.axisCount * table.axisSize;
  for (let index = 0; index < table.instanceCount; index++) {
    const record = start + index * table.instanceSize;
    if (record + table.instanceSize > view.byteLength) break;
    records.push({
      styleNameId: view.getUint16(record),
      postScriptNameId: hasPostScriptNames ? view.getUint16(record + coordinatesEnd) : NO_NAME,
      weight: faceWeight(fixed(view, record + 4 + 4 * weightIndex)),
    });
  }
  return records;
}

function fixed(view: DataView, offset: number): number {
  return view.getInt32(offset) / 65536;
}
