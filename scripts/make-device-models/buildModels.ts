/** The 3D device models of the catalog, as the files that ship. */
import type { DeviceFrame } from "#domain/deviceFrames/DeviceFrame.ts";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { DeviceFrameImageSpec } from "#domain/deviceFrames/DeviceFrameImageSpec.ts";
import { encodePng } from "../encodePng.ts";
import { island, phoneParts } from "./phoneModel.ts";
import type { PhoneShape } from "./phoneModel.ts";
import { coveredScreen, wornScreen } from "./screens.ts";
import { MAX_GLOW, studioGlow } from "./studioGlow.ts";
import { writeGlb } from "./writeGlb.ts";
import type { Part } from "./writeGlb.ts";

interface Build {
  readonly bodyHeight: number;
  readonly thickness: number;
  /** The body's width around the screen, in units of the frame's spec. */
  readonly border: number;
}

/** The phones in millimetres, by the id of the frame. */
const BUILDS: Readonly<Record<string, Build>> = {
  "iphone16model-default-portrait": { bodyHeight: 149.6, thickness: 7.95, border: 6.653 },
  "iphone17promaxmodel-default-portrait": { bodyHeight: 163.4, thickness: 8.75, border: 46 },
};

/** A millimetre in the units of the files. */
const SCALE = 1 / 75;

/** The contents of the models' files, by name. */
export function buildModels(): Map<string, Buffer> {
  const ramp = glowRamp();
  return new Map(
    Object.entries(BUILDS).map(([frameId, build]) => {
      const frame = DeviceFrameCatalog.frame(frameId)!;
      const fileName = `${frame.modelSpec!.resourceName}.glb`;
      return [fileName, writeGlb(modelParts(frame, build), SCALE, ramp)];
    }),
  );
}

function modelParts(frame: DeviceFrame, build: Build): Part[] {
  const spec = frame.modelSpec!;
  const shape = phoneShape(frame.spec, build);
  const isWorn = spec.screenRenderingMode === "replaceMaterial";
  const parts = [...phoneParts(shape), ...island(shape)];
  return [
    ...parts.map((part) => ({
      ...part,
      coordinates: (vertex: Parameters<Part["coordinates"]>[0]) =>
        [studioGlow(vertex, spec, build.bodyHeight) / MAX_GLOW, 0.5] as const,
    })),
    isWorn ? wornScreen(spec, shape) : coveredScreen(spec, shape),
  ];
}

function phoneShape(
  spec: DeviceFrameImageSpec,
  { bodyHeight, thickness, border }: Build,
): PhoneShape {
  const { width, height } = DeviceFrameImageSpec.screenRect(spec, {
    width: spec.frameWidth,
    height: spec.frameHeight,
  });
  const unit = bodyHeight / (height + 2 * border);
  return {
    screenWidth: width * unit,
    screenHeight: height * unit,
    screenRadius: spec.screenCornerRadii.topLeading * unit,
    border: border * unit,
    thickness,
  };
}

/** A picture from black to white, even in light as the renderer reads it. */
function glowRamp(): Buffer {
  const width = 256;
  const pixels = Uint8Array.from({ length: width * 4 }, (_, index) => {
    if (index % 4 === 3) return 255;
    const light = Math.floor(index / 4) / (width - 1);
    const encoded = light <= 0.0031308 ? 12.92 * light : 1.055 * light ** (1 / 2.4) - 0.055;
    return Math.round(encoded * 255);
  });
  // Stored as it is, so that the files are the same under every version of the compressor.
  return encodePng(pixels, width, 1, 0);
}
