/**
 * The rules of 3D device pictures that need no 3D library: how large one is, which ones are the
 * same, and how a screenshot lies on a model's screen.
 */
import type { Size } from "#domain/core/geometry.ts";
import { DeviceBodyMaterial } from "#domain/document/shapes/DeviceBodyMaterial.ts";
import { DeviceLighting } from "#domain/document/shapes/DeviceLighting.ts";
import type { DeviceModelRequest } from "./DeviceModelRequest.ts";

/**
 * Snapshot pixels for each pixel that the device covers on its surface. With the smoothed edges of a
 * snapshot, nobody sees what more of them would add.
 */
const MODEL_SNAPSHOT_SCALE = 1.5;
/** Exports are enlarged up to this longest edge, and never reduced. */
const EXPORT_SNAPSHOT_PIXEL_BUDGET = 4096;
const EDITOR_MAX_EDGE = 1024;
/** Nearby zoom levels share a snapshot because long edges go in these steps. */
const EDITOR_EDGE_STEP = 128;
/** Degrees: poses on the canvas that round to the same step share a snapshot. */
const ANGLE_STEP = 0.25;
const FINE_STEP = 0.001;

export const DeviceModelSnapshot = {
  pixelSize,
  coarsePixelSize,
  cacheKey,
  remapScreenUVs,
};

/** The size of the snapshot for a device that covers `width` × `height` pixels of its surface. */
function pixelSize(width: number, height: number, isExport: boolean): Size {
  const drawn = { width: Math.max(width, 1), height: Math.max(height, 1) };
  return isExport ? exportPixelSize(drawn) : editorPixelSize(drawn);
}

function exportPixelSize({ width, height }: Size): Size {
  const budgetScale = EXPORT_SNAPSHOT_PIXEL_BUDGET / Math.max(width, height);
  const scale = Math.min(MODEL_SNAPSHOT_SCALE, Math.max(1, budgetScale));
  return { width: Math.ceil(width * scale), height: Math.ceil(height * scale) };
}

function editorPixelSize({ width, height }: Size): Size {
  const longestEdge = Math.max(width, height);
  const wanted = Math.min(longestEdge * MODEL_SNAPSHOT_SCALE, EDITOR_MAX_EDGE);
  const long = Math.max(1, Math.ceil(wanted / EDITOR_EDGE_STEP)) * EDITOR_EDGE_STEP;
  const short = Math.max(1, Math.round((long * Math.min(width, height)) / longestEdge));
  return width >= height ? { width: long, height: short } : { width: short, height: long };
}

/** About a pixel for each that the device covers. */
function coarsePixelSize({ width, height }: Size): Size {
  return {
    width: Math.max(1, Math.round(width / MODEL_SNAPSHOT_SCALE)),
    height: Math.max(1, Math.round(height / MODEL_SNAPSHOT_SCALE)),
  };
}

/** `screenshotIdentity` tells decoded pictures apart; absent for a device without one. */
function cacheKey(request: DeviceModelRequest & { readonly screenshotIdentity?: string }): string {
  const { pixelSize: pixels, material, lighting, bodyColor } = request;
  const angleStep = request.isExport ? FINE_STEP : ANGLE_STEP;
  const colour = [bodyColor.red, bodyColor.green, bodyColor.blue, bodyColor.opacity];
  return [
    request.frameId,
    request.isExport ? "export" : "canvas",
    `${Math.ceil(pixels.width)}x${Math.ceil(pixels.height)}`,
    request.screenshotIdentity ?? "no-image",
    `p${steps(request.pitch, angleStep)}`,
    `y${steps(request.yaw, angleStep)}`,
    DeviceBodyMaterial.resolvedFinish(material),
    `a${steps(DeviceLighting.resolvedAmbientIntensity(lighting), FINE_STEP)}`,
    `k${steps(DeviceLighting.resolvedKeyIntensity(lighting), FINE_STEP)}`,
    `r${steps(DeviceLighting.resolvedRimIntensity(lighting), FINE_STEP)}`,
    colour.map((component) => steps(component, FINE_STEP)).join("-"),
  ].join("|");
}

function steps(value: number, step: number): number {
  return Math.round(value / step);
}

/**
 * Rewrites the pairs of texture coordinates of a screen mesh so that they cover the whole picture
 * and `padding` beyond each of its edges, moved along its height by `offsetY`. The mesh is expected
 * to count u up the device and v from its right edge to its left one.
 */
function remapScreenUVs(uvs: Float32Array | number[], padding: number, offsetY: number): void {
  let [minU, maxU, minV, maxV] = [Infinity, -Infinity, Infinity, -Infinity];
  for (let i = 0; i + 1 < uvs.length; i += 2) {
    minU = Math.min(minU, uvs[i]!);
    maxU = Math.max(maxU, uvs[i]!);
    minV = Math.min(minV, uvs[i + 1]!);
    maxV = Math.max(maxV, uvs[i + 1]!);
  }
  const rangeU = maxU - minU;
  const rangeV = maxV - minV;
  if (!(rangeU > FINE_STEP && rangeV > FINE_STEP)) return;
  const total = 1 + 2 * padding;
  for (let i = 0; i + 1 < uvs.length; i += 2) {
    const u = ((uvs[i]! - minU) / rangeU) * total - padding + offsetY;
    const v = ((uvs[i + 1]! - minV) / rangeV) * total - padding;
    uvs[i] = 1 - v;
    uvs[i + 1] = 1 - u;
  }
}
