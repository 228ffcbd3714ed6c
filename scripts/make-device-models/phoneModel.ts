/** A phone, built of parts in millimetres around its centre. */
import { Matrix4, Vector2, Vector3 } from "three";
import type { OutlinePoint } from "../draw-device-frames/outline.ts";
import { centredOutline, face, placed, plate, roundedEdge, sweep } from "./Surface.ts";
import type { ProfilePoint, Surface } from "./Surface.ts";
import { MAX_GLOW } from "./studioGlow.ts";
import type { Material } from "./writeGlb.ts";

export interface PhoneShape {
  readonly screenWidth: number;
  readonly screenHeight: number;
  readonly screenRadius: number;
  /** The body's width around the screen. */
  readonly border: number;
  readonly thickness: number;
}

interface PhonePart {
  readonly material: Material;
  readonly surfaces: readonly Surface[];
}

const EDGE = 1.5;
const GLASS_EDGE = 0.35;
/** What stands on another surface is lifted this far, so that the two don't flicker. */
const LIFT = 0.03;
const BUTTON_DEPTH = 0.45;

/**
 * Parts in the colour of the body differ a little, as metal, glass and plastic do. They are dark
 * enough that the lamps show a matte body in its colour and don't wash it out.
 */
const FRAME = tintedMaterial("Frame", 0.43);
const BACK = tintedMaterial("Back", 0.39);
const PLATEAU = tintedMaterial("Camera_Plateau", 0.42);
const BUTTONS = tintedMaterial("Buttons", 0.46);
const ANTENNAS = tintedMaterial("Antenna_Lines", 0.29, 0.5);
const PORTS: Material = {
  name: "Ports",
  baseColor: [0.01, 0.01, 0.01],
  metallic: 0,
  roughness: 0.9,
};
/** What is named after glass or a lens keeps its own colour. */
const FRONT_GLASS = blackMaterial("Front_Glass", 0.2);
const LENSES = blackMaterial("Lens_Glass", 0.08);
const LENS_RINGS: Material = {
  name: "Lens_Rings",
  baseColor: [0.16, 0.16, 0.17],
  metallic: 0.2,
  roughness: 0.35,
};
const COATINGS: Material = {
  name: "Lens_Coating",
  baseColor: [0.006, 0.009, 0.03],
  metallic: 0,
  roughness: 0.1,
};

/** `mirroring` is the share of the studio's light that the polished part gives back. */
function tintedMaterial(name: string, shade: number, mirroring = 1): Material {
  return {
    name,
    baseColor: [shade, shade, shade],
    metallic: 1,
    roughness: 0.35,
    glow: mirroring * MAX_GLOW,
  };
}

/** A metal without colour mirrors next to nothing of the lamps, as the glass of a phone. */
function blackMaterial(name: string, roughness: number): Material {
  return { name, baseColor: [0.0008, 0.0008, 0.001], metallic: 1, roughness };
}

export function phoneParts(shape: PhoneShape): PhonePart[] {
  const width = shape.screenWidth + 2 * shape.border;
  const height = shape.screenHeight + 2 * shape.border;
  const radius = shape.screenRadius + shape.border;
  const outline = centredOutline(width, height, radius);
  const front = shape.thickness / 2;
  const profile = [...roundedEdge(EDGE, -front, "back"), ...roundedEdge(EDGE, front, "front")];
  const size = new Vector2(width, height);
  return [
    { material: FRAME, surfaces: [sweep(outline, profile)] },
    { material: BACK, surfaces: backPanel(outline, -front) },
    { material: ANTENNAS, surfaces: antennaLines(size, profile) },
    { material: BUTTONS, surfaces: buttons(size) },
    { material: PORTS, surfaces: ports(height) },
    { material: FRONT_GLASS, surfaces: [frontGlass(shape, outline, front), bed(outline, front)] },
    ...rearCameras(size, -front),
  ];
}

/** A sheet with a gap around it, raised a little from the frame. */
function backPanel(outline: readonly OutlinePoint[], z: number): Surface[] {
  const inset = EDGE + 0.1;
  const rim = roundedEdge(0.3, z - 0.15, "back").map((point) => ({
    ...point,
    inset: point.inset + inset,
  }));
  return [sweep(outline, rim), face(outline, inset + 0.3, z - 0.15, "back")];
}

/** The black border around the screen: from the frame to the opening. */
function frontGlass(shape: PhoneShape, outline: readonly OutlinePoint[], z: number): Surface {
  const opening = centredOutline(shape.screenWidth, shape.screenHeight, shape.screenRadius);
  const edge = roundedEdge(GLASS_EDGE, z + 0.1, "front").map((point) => ({
    ...point,
    inset: point.inset + EDGE - 0.25,
  }));
  const rim = sweep(outline, edge);
  const toward = new Vector3(0, 0, 1);
  const inner = opening.map(({ x, y }) => ({
    position: new Vector3(x, y, z + 0.1),
    normal: toward,
  }));
  const first = rim.vertices.length;
  const last = edge.length - 1;
  const triangles = outline.flatMap((_, index) => {
    const next = (index + 1) % outline.length;
    const [from, to] = [index * edge.length + last, next * edge.length + last];
    return [from, to, first + next, from, first + next, first + index];
  });
  return { vertices: [...rim.vertices, ...inner], triangles: [...rim.triangles, ...triangles] };
}

/** What shows between the border and a screen that lies below it, seen from the side. */
function bed(outline: readonly OutlinePoint[], z: number): Surface {
  return face(outline, EDGE, z - 0.1);
}

/** Thin joints across both long sides, near the ends. */
function antennaLines(
  { x: width, y: height }: Vector2,
  profile: readonly ProfilePoint[],
): Surface[] {
  const lifted = profile.map((point) => ({ ...point, inset: point.inset - LIFT }));
  return [-1, 1].flatMap((side) =>
    [-1, 1].map((end) => {
      const middle = end * (height / 2 - 16);
      const line = [-0.5, 0.5].map((step) => ({
        x: (side * width) / 2,
        // Counterclockwise: up on the right, down on the left.
        y: middle + side * step,
        normalX: side,
        normalY: 0,
      }));
      return sweep(line, lifted, false);
    }),
  );
}

function buttons({ x: width, y: height }: Vector2): Surface[] {
  const spans = [
    { side: -1, fromTop: 33.5, length: 7.4 },
    { side: -1, fromTop: 47.2, length: 10.6 },
    { side: -1, fromTop: 60.6, length: 10.6 },
    { side: 1, fromTop: 53.5, length: 18 },
  ];
  return spans.flatMap(({ side, fromTop, length }) =>
    placed(
      plate(3, length, BUTTON_DEPTH, 1.45, 0.25),
      new Matrix4()
        .makeTranslation((side * width) / 2, height / 2 - fromTop, 0)
        .multiply(new Matrix4().makeRotationY((side * Math.PI) / 2)),
    ),
  );
}

/** The socket and the holes of speaker and microphones, on the lower edge. */
function ports(height: number): Surface[] {
  const below = (x: number) =>
    new Matrix4()
      .makeTranslation(x, -height / 2 - LIFT, 0)
      .multiply(new Matrix4().makeRotationX(Math.PI / 2));
  const hole = (x: number) => placed([face(centredOutline(1.5, 1.5, 0.75), 0, 0)], below(x));
  const holes = [12, 14.6, 17.2, 19.8, 22.4].flatMap((x) => [...hole(x), ...hole(-x)]);
  return [...placed([face(centredOutline(8.6, 2.9, 1.45), 0, 0)], below(0)), ...holes];
}

/** The cutout for the camera, on the screen, and the camera in it. */
export function island({ screenHeight, thickness }: PhoneShape): PhonePart[] {
  const height = 5.9;
  const y = screenHeight / 2 - 2 - height / 2;
  const z = thickness / 2 + 0.1;
  const at = (x: number, lift: number) => new Matrix4().makeTranslation(x, y, z + lift);
  return [
    {
      material: FRONT_GLASS,
      surfaces: placed([face(centredOutline(20.8, height, height / 2), 0, 0)], at(0, 0)),
    },
    {
      material: COATINGS,
      surfaces: placed([face(centredOutline(2.4, 2.4, 1.2), 0, 0)], at(7.5, LIFT)),
    },
  ];
}

/** A plateau over the width of the back with three cameras, which are left as seen from there. */
function rearCameras({ x: width, y: height }: Vector2, back: number): PhonePart[] {
  const plateauHeight = 44;
  const rise = 2.4;
  const backward = new Matrix4().makeRotationY(Math.PI);
  const at = (x: number, y: number, z: number) =>
    new Matrix4().makeTranslation(x, y, z).multiply(backward);
  const middle = height / 2 - plateauHeight / 2 - 4;
  const plateau = plate(width - 6, plateauHeight, rise + 0.15, 13, 1);
  const top = back - rise - 0.15;
  const places = [
    [width / 2 - 15, middle + 9.5],
    [width / 2 - 15, middle - 9.5],
    [width / 2 - 32, middle],
  ] as const;
  const discs = (diameter: number, layer: number) => {
    const disc = face(centredOutline(diameter, diameter, diameter / 2), 0, 0);
    return places.flatMap(([x, y]) => placed([disc], at(x, y, top - 1.4 - layer * LIFT)));
  };
  return [
    { material: PLATEAU, surfaces: placed(plateau, at(0, middle, back)) },
    {
      material: LENS_RINGS,
      surfaces: places.flatMap(([x, y]) => placed(plate(16.4, 16.4, 1.4, 8.2, 0.4), at(x, y, top))),
    },
    { material: LENSES, surfaces: discs(14, 1) },
    { material: COATINGS, surfaces: discs(7.6, 2) },
    { material: LENSES, surfaces: discs(4, 3) },
  ];
}
