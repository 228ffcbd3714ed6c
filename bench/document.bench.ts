/** Reading, writing and comparing a large document, beside a bare `JSON.parse` of the same text. */
import { deepEqual } from "#domain/core/deepEqual.ts";
import type { JsonRecord, JsonValue } from "#domain/core/json.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";

const SHAPES = 20_000;
const ROWS = 20;
const COLORS = ["#FF9500", "#FFFFFF", "#007AFF80", "#34C759"];

const text = JSON.stringify(documentJson());
const [parse, roundTrip] = fastest(
  () => JSON.parse(text),
  () => DocumentEncoder.projectJson(ProjectData.decode(JSON.parse(text))),
);

const document = ProjectData.decode(JSON.parse(text));
const edited = withMovedShape(document);
const [comparison] = fastest(() => deepEqual(document, edited) || deepEqual(edited, document));

const megabytes = (text.length / 1e6).toFixed(1);
console.log(`A document of ${SHAPES} shapes, ${megabytes} MB:`);
console.log(`  JSON.parse alone         ${parse.toFixed(1)} ms`);
console.log(
  `  parse, decode and write  ${roundTrip.toFixed(1)} ms, ` +
    `${(roundTrip / parse).toFixed(1)} times JSON.parse (at most 8)`,
);
console.log(`  compare after one edit   ${comparison.toFixed(3)} ms (at most 1)`);
process.exitCode = roundTrip / parse > 8 || comparison > 1 ? 1 : 0;

/** The best time of each work in milliseconds, taken in turns so that all meet the same load. */
function fastest<Works extends (() => unknown)[]>(
  ...works: Works
): { [Index in keyof Works]: number } {
  const times = works.map(() => Infinity);
  for (let round = 0; round < 20; round++) {
    for (const [index, work] of works.entries()) {
      const start = performance.now();
      work();
      times[index] = Math.min(times[index]!, performance.now() - start);
    }
  }
  return times as { [Index in keyof Works]: number };
}

function withMovedShape(data: ProjectData): ProjectData {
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
  const kinds: JsonRecord[] = [
    { t: "rectangle", br: 24, olc: "#000000", olw: 4 },
    { t: "text", txt: `Plan your week at a glance, ${index}`, fn: "Inter", fs: 110, ta: "center" },
    { t: "device", dc: "iphone", dfi: "iphone17-black-portrait", sfn: `${common.id}-de.png` },
    { t: "image", ifn: `${common.id}.png`, shd: { en: true, r: 40, oy: 30, op: 0.3 } },
  ];
  return { ...common, ...kinds[index % kinds.length]! };
}
