/** A document of 20,000 shapes, read, written and compared. */
import { deepEqual } from "#domain/core/deepEqual.ts";
import type { JsonRecord, JsonValue } from "#domain/core/json.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { type Compared, compared } from "../support/compared.ts";

export interface DocumentTimes {
  /** Reading a document, beside a bare `JSON.parse` of the same text. */
  readonly read: Compared;
  /** Writing it, beside a bare `JSON.stringify` of the same values. */
  readonly written: Compared;
  /** Comparing it with one shape moved, beside a look at every shape whether it is the same record. */
  readonly equality: Compared;
}

const SHAPES = 20_000;
const ROWS = 20;
const COLORS = ["#FF9500", "#FFFFFF", "#007AFF80", "#34C759"];

export async function measure(): Promise<DocumentTimes> {
  // The tree goes through text once, so that the bare `JSON.stringify` below gets values exactly
  // as a parser makes them.
  const text = JSON.stringify(documentJson());
  const json = JSON.parse(text) as JsonValue;
  const document = ProjectData.decode(json);
  // Shares all records with the original except the last row and its last shape.
  const edited = withMovedShape(document);
  return {
    read: await compared(
      1,
      () => ProjectData.decode(JSON.parse(text)),
      () => JSON.parse(text),
    ),
    written: await compared(
      1,
      () => DocumentEncoder.projectJson(withNewRows(document)),
      () => JSON.stringify(json),
    ),
    equality: await compared(
      200,
      () => deepEqual(document, edited),
      () => hasSameShapes(document, edited),
    ),
  };
}

/** Rows that were written before wouldn't be written again. */
function withNewRows(data: ProjectData): ProjectData {
  // Only the project and its rows are new objects; the shapes inside stay the same records. This
  // copying counts towards the measured time.
  return { ...data, rows: data.rows.map((row) => ({ ...row })) };
}

/**
 * Compares by identity and stops at the first difference. That is the very last shape here, so
 * 19,999 others are looked at before it. Both documents must have equally many rows and shapes, as
 * withMovedShape ensures.
 */
function hasSameShapes(a: ProjectData, b: ProjectData): boolean {
  return a.rows.every((row, index) => {
    const { shapes } = b.rows[index]!;
    return row.shapes.every((shape, place) => shape === shapes[place]);
  });
}

function withMovedShape(data: ProjectData): ProjectData {
  // `with` returns a new array and leaves the original rows alone, which the comparison needs as
  // its other side.
  const rows = data.rows.with(-1, {
    ...data.rows.at(-1)!,
    shapes: data.rows
      .at(-1)!
      .shapes.map((shape, index, { length }) =>
        index === length - 1 ? { ...shape, x: shape.x + 10 } : shape,
      ),
  });
  return { ...data, rows };
}

/**
 * Builds the stored form with its short keys: 20 rows of 20,000 / 20 = 1,000 shapes and 10
 * templates each.
 */
function documentJson(): JsonValue {
  const rows = Array.from({ length: ROWS }, (_, row) => ({
    id: `ROW-${row}`,
    l: `Row ${row}`,
    tp: Array.from({ length: 10 }, (__, index) => ({ id: `T-${row}-${index}`, bgc: "#007AFF" })),
    tw: 1290,
    th: 2796,
    bgc: "#FFFFFF",
    s: Array.from({ length: SHAPES / ROWS }, (__, index) => shapeJson(row, index)),
  }));
  return { r: rows, m: 788918400, n: "Large" };
}

function shapeJson(row: number, index: number): JsonValue {
  const common = {
    id: `9B2F6C1E-04D7-4E5A-8F3B-${String(row * SHAPES + index).padStart(12, "0")}`,
    rot: (index % 24) * 15,
    x: index * 12.5,
    y: 300.25,
    w: 640,
    h: 480.5,
    c: COLORS[index % COLORS.length]!,
  };
  // Kinds and colours both come in fours, so a kind keeps its colour: index 6 gives 6 % 4 = 2, a
  // device in #007AFF80. No kind reuses a key of the common part, so the spread below overwrites
  // nothing.
  const kinds: JsonRecord[] = [
    { t: "rectangle", br: 24, olc: "#000000", olw: 4 },
    { t: "text", txt: `Plan your week at a glance, ${index}`, fn: "Inter", fs: 110, ta: "center" },
    { t: "device", dc: "iphone", dfi: "iphone17-black-portrait", sfn: `${common.id}-de.png` },
    { t: "image", ifn: `${common.id}.png`, shd: { en: true, r: 40, oy: 30, op: 0.3 } },
  ];
  return { ...common, ...kinds[index % kinds.length]! };
}
