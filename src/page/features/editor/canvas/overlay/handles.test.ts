import { expect, test } from "vitest";
import type { ResizeEdge } from "#domain/canvas/ResizeGeometry.ts";
import { resizeCursor } from "./handles.ts";

test.for<[edge: ResizeEdge, rotation: number, cursor: string]>([
  ["left", 0, "ew-resize"],
  ["right", 0, "ew-resize"],
  ["top", 0, "ns-resize"],
  ["topLeft", 0, "nwse-resize"],
  ["bottomRight", 0, "nwse-resize"],
  ["topRight", 0, "nesw-resize"],
  ["left", 90, "ns-resize"],
  ["bottom", 90, "ew-resize"],
  ["right", 30, "nwse-resize"],
  ["right", 359, "ew-resize"],
])("the %s handle of a shape turned by %d degrees shows %s", ([edge, rotation, cursor]) => {
  expect(resizeCursor(edge, rotation)).toBe(cursor);
});
