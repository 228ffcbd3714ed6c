/** Pieces of a model's skin, in millimetres: x to the right, y up, z toward the viewer. */
import { Vector3 } from "three";
import type { Matrix4 } from "three";
import type { Rect } from "#domain/core/geometry.ts";
import type { CornerRadii } from "#render/continuousRoundedRect.ts";
import { outlinePoints } from "../draw-device-frames/outline.ts";
import type { OutlinePoint } from "../draw-device-frames/outline.ts";

export interface Vertex {
  readonly position: Vector3;
  readonly normal: Vector3;
}

export interface Surface {
  readonly vertices: readonly Vertex[];
  /** Three vertices each, counterclockwise as seen from outside. */
  readonly triangles: readonly number[];
}

/** A step of an edge's cross-section: where it lies and how it faces. */
export interface ProfilePoint {
  /** How far it lies inside the outline. */
  readonly inset: number;
  readonly z: number;
  /** The direction it faces, as an angle: 0 is outward, a quarter turn is toward the viewer. */
  readonly angle: number;
}

/** The counterclockwise outline of a rounded rectangle centred on the origin. */
export function centredOutline(width: number, height: number, radii: CornerRadii): OutlinePoint[] {
  const rect: Rect = { x: -width / 2, y: -height / 2, width, height };
  return outlinePoints(rect, radii);
}

/** The skin that a cross-section, told from back to front, leaves along an outline. */
export function sweep(
  outline: readonly OutlinePoint[],
  profile: readonly ProfilePoint[],
  isClosed = true,
): Surface {
  const vertices = outline.flatMap((point) =>
    profile.map(({ inset, z, angle }) => ({
      position: new Vector3(point.x - point.normalX * inset, point.y - point.normalY * inset, z),
      normal: new Vector3(
        point.normalX * Math.cos(angle),
        point.normalY * Math.cos(angle),
        Math.sin(angle),
      ),
    })),
  );
  const triangles: number[] = [];
  const steps = profile.length;
  for (let i = 0; i < outline.length - (isClosed ? 0 : 1); i++) {
    const here = i * steps;
    const next = ((i + 1) % outline.length) * steps;
    for (let j = 0; j + 1 < steps; j++) {
      triangles.push(here + j, next + j, next + j + 1, here + j, next + j + 1, here + j + 1);
    }
  }
  return { vertices, triangles };
}

/** A flat face inside an outline, toward the viewer or away. */
export function face(
  outline: readonly OutlinePoint[],
  inset: number,
  z: number,
  direction: "front" | "back" = "front",
): Surface {
  const normal = new Vector3(0, 0, direction === "front" ? 1 : -1);
  const vertices = [
    { position: new Vector3(0, 0, z), normal },
    ...outline.map((point) => ({
      position: new Vector3(point.x - point.normalX * inset, point.y - point.normalY * inset, z),
      normal,
    })),
  ];
  const triangles = outline.flatMap((_, index) => {
    const next = ((index + 1) % outline.length) + 1;
    return direction === "front" ? [0, index + 1, next] : [0, next, index + 1];
  });
  return { vertices, triangles };
}

/** A quarter of a circle between a side and the front, or between the back and a side. */
export function roundedEdge(
  radius: number,
  z: number,
  end: "front" | "back",
  steps = 6,
): ProfilePoint[] {
  return Array.from({ length: steps + 1 }, (_, index) => {
    const turn = ((index / steps) * Math.PI) / 2;
    const angle = end === "front" ? turn : turn - Math.PI / 2;
    const middle = end === "front" ? z - radius : z + radius;
    return {
      inset: radius * (1 - Math.cos(angle)),
      z: middle + radius * Math.sin(angle),
      angle,
    };
  });
}

/** A rounded slab that rises from z = 0 to `height`, without a bottom. */
export function plate(
  width: number,
  length: number,
  height: number,
  radius: number,
  edge: number,
): Surface[] {
  const outline = centredOutline(width, length, radius);
  const profile = [{ inset: 0, z: 0, angle: 0 }, ...roundedEdge(edge, height, "front")];
  return [sweep(outline, profile), face(outline, edge, height)];
}

export function placed(surfaces: readonly Surface[], placement: Matrix4): Surface[] {
  return surfaces.map(({ vertices, triangles }) => ({
    vertices: vertices.map(({ position, normal }) => ({
      position: position.clone().applyMatrix4(placement),
      normal: normal.clone().transformDirection(placement),
    })),
    triangles,
  }));
}
