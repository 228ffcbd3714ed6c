import { Euler, MathUtils, Vector3 } from "three";
import type { DeviceModelSpec } from "#domain/deviceFrames/DeviceFrame.ts";
import type { Vertex } from "./Surface.ts";

/** The brightest reflection. */
export const MAX_GLOW = 2.4;

/**
 * How much light of a photo studio a polished body mirrors to the viewer, seen in the pose that a
 * device has at first: 1 shows the body's colour as it is. The renderer has lamps but no
 * surroundings, without which polished metal would be black.
 */
export function studioGlow(
  { position, normal }: Vertex,
  { defaultPitch, defaultYaw }: DeviceModelSpec,
  bodyHeight: number,
): number {
  const pose = new Euler(MathUtils.degToRad(defaultPitch), MathUtils.degToRad(defaultYaw), 0);
  const seen = normal.clone().applyEuler(pose);
  const mirrored = new Vector3(0, 0, -1).reflect(seen);
  const lamp = (distance: number, width: number) => Math.exp(-((distance / width) ** 2));
  const sides = lamp(Math.abs(mirrored.x) - 0.75, 0.28);
  const above = lamp(mirrored.y - 0.8, 0.4);
  const below = lamp(mirrored.y + 0.85, 0.3);
  const fading = 1 - 0.3 * (0.5 - position.y / bodyHeight);
  const light = 0.5 + 1.7 * sides + 1.1 * above + 0.5 * below - 0.3 * Math.max(-mirrored.z, 0);
  return Math.min(light * fading, MAX_GLOW);
}
