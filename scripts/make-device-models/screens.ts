/** The screens of the models, each with the coordinates that its way of showing a picture needs. */
import { Vector3 } from "three";
import { clamp } from "#domain/core/numbers.ts";
import type { DeviceModelSpec } from "#domain/deviceFrames/DeviceFrame.ts";
import type { PhoneShape } from "./phoneModel.ts";
import { centredOutline, face } from "./Surface.ts";
import type { Material, Part } from "./writeGlb.ts";

/** How far the screen reaches under its border. */
const TUCKED = 0.8;

/** Black until a picture covers it. */
function screenMaterial({ screenMaterialName }: DeviceModelSpec): Material {
  return { name: screenMaterialName, baseColor: [0, 0, 0], metallic: 0, roughness: 0.4 };
}

/** A plane that another one with the picture will cover, which needs room below the glass. */
export function coveredScreen(spec: DeviceModelSpec, shape: PhoneShape): Part {
  const { screenWidth, screenHeight, screenRadius, thickness } = shape;
  const outline = centredOutline(screenWidth, screenHeight, screenRadius);
  return {
    material: screenMaterial(spec),
    surfaces: [face(outline, 0, thickness / 2 - 0.05)],
    coordinates: () => [0, 0],
  };
}

/**
 * A plane that wears the picture itself. The renderer stretches its coordinates to the edges of the
 * picture and `screenUVPadding` beyond, moved by `screenUVOffsetY`: that surplus is used up under
 * the border, so that what shows is exactly the picture.
 */
export function wornScreen(spec: DeviceModelSpec, shape: PhoneShape): Part {
  const { screenWidth, screenHeight, screenRadius, thickness } = shape;
  const { screenUVPadding: padding, screenUVOffsetY: offset } = spec;
  const z = thickness / 2 + 0.05;
  const opening = centredOutline(screenWidth, screenHeight, screenRadius);
  const inner = face(opening, 0, z);
  const first = inner.vertices.length;
  const toward = new Vector3(0, 0, 1);
  const tucked = opening.map(({ x, y, normalX, normalY }) => ({
    position: new Vector3(x + normalX * TUCKED, y + normalY * TUCKED, z),
    normal: toward,
  }));
  const surround = opening.flatMap((_, index) => {
    const next = (index + 1) % opening.length;
    return [index + 1, first + index, first + next, index + 1, first + next, next + 1];
  });
  const total = 1 + 2 * padding;
  return {
    material: screenMaterial(spec),
    surfaces: [
      { vertices: [...inner.vertices, ...tucked], triangles: [...inner.triangles, ...surround] },
    ],
    coordinates({ position }) {
      // Shares of the picture, from its left and from its top, and what lies beyond its edges.
      const across = clamp(position.x / screenWidth + 0.5, 0, 1);
      const down = clamp(0.5 - position.y / screenHeight, 0, 1);
      const x = across + beyond(position.x, screenWidth) * padding;
      const below = beyond(-position.y, screenHeight);
      const y = down + below * (below > 0 ? padding - offset : padding + offset);
      // The coordinates count up the device and from its right edge to its left one.
      return [(1 - y + padding - offset) / total, (1 - x + padding) / total];
    },
  };
}

/** How far a point lies under the border on either side: from -1 to 1, 0 within the opening. */
function beyond(position: number, size: number): number {
  return (Math.sign(position) * Math.max(Math.abs(position) - size / 2, 0)) / TUCKED;
}
