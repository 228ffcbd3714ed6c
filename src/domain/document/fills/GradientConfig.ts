/*
 * Defines the gradient record with its stored keys, and the functions that edit a gradient and
 * work out its colours. Edits never change their input: they return a new gradient, or the same
 * object where `removingStop` and `sorted` find nothing to do. A drag goes through `movingStop`,
 * which may leave the stops out of order, and ends with `sorted`, which restores the ascending
 * order. For painting, `colorAt` turns a point into a location along the gradient and
 * `interpolatedColor` turns that location into a colour.
 */
import {
  listOf,
  nested,
  number,
  oneOf,
  required,
  string,
  tidied,
  withDefault,
} from "#domain/core/JsonFields.ts";
import type { JsonCodec, RecordOf } from "#domain/core/JsonFields.ts";
import type { Point, Size } from "#domain/core/geometry.ts";
import { storedRecord } from "#domain/core/storedRecord.ts";
import { newId } from "#domain/core/newId.ts";
import { clamp, roundedHalfAway } from "#domain/core/numbers.ts";
import { CodableColor } from "./CodableColor.ts";

/**
 * `colorAt` switches over these without a default branch, so a type added here needs a case there.
 */
export const GRADIENT_TYPES = ["linear", "radial", "angular"] as const;
export type GradientType = (typeof GRADIENT_TYPES)[number];

const STOP = storedRecord("GradientColorStop", {
  id: required("id", string),
  colorData: required("c", nested(CodableColor)),
  /** 0 at the start of the gradient, 1 at its end. */
  location: required("l", number),
});

export interface GradientColorStop extends RecordOf<typeof STOP.fields> {}

const GRADIENT = storedRecord("GradientConfig", {
  /** Ascending by location, except while a stop is dragged. */
  stops: required("s", tidied(listOf<GradientColorStop>(STOP), sortedStops)),
  /** Degrees clockwise; 0 points up. */
  angle: required("a", number),
  gradientType: withDefault("gt", oneOf(GRADIENT_TYPES), "linear"),
  /** The centre as fractions of the painted area. */
  centerX: withDefault("cx", number, 0.5),
  centerY: withDefault("cy", number, 0.5),
});

export interface GradientConfig extends RecordOf<typeof GRADIENT.fields> {}

const { decode, encode }: JsonCodec<GradientConfig> = GRADIENT;

export interface GradientPreset {
  /** An English text, translated for display. */
  readonly label: string;
  readonly config: GradientConfig;
}

export const GradientConfig = {
  make,
  decode,
  encode,
  addingStop,
  removingStop,
  reversed,
  movingStop,
  withStopColor,
  wheelAngle,
  sorted,
  interpolatedColor,
  colorAt,
  withPreset,
  isVisuallyDefault,
};

/**
 * Built while the module loads, so it has to stand below `GRADIENT`, which `make` uses.
 * `isVisuallyDefault` compares against this one object.
 */
export const DEFAULT_GRADIENT = make();

/** The default gradient, with fresh stop ids. */
function make(): GradientConfig {
  const stops = [
    { id: newId(), colorData: CodableColor.make(0.4, 0.49, 0.92), location: 0 },
    { id: newId(), colorData: CodableColor.make(0.46, 0.29, 0.64), location: 1 },
  ];
  // The type and the centre are left to the defaults declared in `GRADIENT`.
  return GRADIENT.make({ stops, angle: 135 });
}

/**
 * Appends the stop and then sorts. The sort is stable, so a stop added where another already lies
 * comes after it. The id is returned because the new stop can end up anywhere in the list.
 */
function addingStop(
  gradient: GradientConfig,
  colorData: CodableColor,
  location: number,
): { gradient: GradientConfig; stopId: string } {
  const stop = { id: newId(), colorData, location: clamp(location, 0, 1) };
  const stops = sortedStops([...gradient.stops, stop]);
  return { gradient: { ...gradient, stops }, stopId: stop.id };
}

/** The very same gradient when only two stops are left. */
function removingStop(gradient: GradientConfig, stopId: string): GradientConfig {
  if (gradient.stops.length <= 2) return gradient;
  // An id that matches no stop removes nothing, but still gives a new gradient object.
  return { ...gradient, stops: gradient.stops.filter((stop) => stop.id !== stopId) };
}

/**
 * Mirrors each location and also turns the list round, since mirroring alone would leave it
 * descending: 0, 0.3, 1 becomes 1, 0.7, 0 and then 0, 0.7, 1. The in-place `reverse` works on the
 * new array from `map`, not on the caller's stops. The angle stays as it is.
 */
function reversed(gradient: GradientConfig): GradientConfig {
  const stops = gradient.stops.map((stop) => ({ ...stop, location: 1 - stop.location }));
  return { ...gradient, stops: stops.reverse() };
}

/** Keeps the order of the stops, so that a dragged one may pass its neighbours. */
function movingStop(gradient: GradientConfig, stopId: string, location: number): GradientConfig {
  return withStop(gradient, stopId, { location: clamp(location, 0, 1) });
}

function withStopColor(
  gradient: GradientConfig,
  stopId: string,
  colorData: CodableColor,
): GradientConfig {
  return withStop(gradient, stopId, { colorData });
}

/**
 * Overwrites the given fields of the stop with this id; the other stops stay the same objects at
 * the same places. An unknown id changes no stop.
 */
function withStop(
  gradient: GradientConfig,
  stopId: string,
  fields: Partial<GradientColorStop>,
): GradientConfig {
  const stops = gradient.stops.map((stop) => (stop.id === stopId ? { ...stop, ...fields } : stop));
  return { ...gradient, stops };
}

/** The angle that a pointer beside the wheel's centre points to; it sticks to steps of 15. */
function wheelAngle(dx: number, dy: number): number {
  // `atan2` measures from the right, clockwise because y runs downward, so 90 is added to make up
  // the zero. It can be as low as -180, and 360 keeps the sum positive before the remainder: (0,
  // -10) gives -90, then 360, then 0. A pointer at (0, 0) gives 90.
  const degrees = ((Math.atan2(dy, dx) * 180) / Math.PI + 90 + 360) % 360;
  const snapped = roundedHalfAway(degrees / 15) * 15;
  // Angles less than 3 degrees from a step of 15 take that step: 46 becomes 45, while 52 stays.
  // The last remainder turns a snapped 360, as from 358.5, into 0.
  return (Math.abs(degrees - snapped) < 3 ? snapped : degrees) % 360;
}

function sorted(gradient: GradientConfig): GradientConfig {
  const { stops } = gradient;
  // Equal neighbours count as ascending, and so does a list of no or one stop.
  const ascending = stops.every((stop, i) => i === 0 || stops[i - 1]!.location <= stop.location);
  return ascending ? gradient : { ...gradient, stops: sortedStops(stops) };
}

function sortedStops(stops: readonly GradientColorStop[]): GradientColorStop[] {
  // `toSorted` copies, so the caller's list is untouched, and it keeps stops at equal locations in
  // their given order.
  return stops.toSorted((a, b) => a.location - b.location);
}

/** The colour that the stop bar shows at a location: opaque, except beyond the outer stops. */
function interpolatedColor({ stops }: GradientConfig, location: number): CodableColor {
  const first = stops[0];
  const last = stops.at(-1);
  if (!first || !last) return CodableColor.white;
  // Up to the first stop and from the last one on, the stop's own colour object is returned, with
  // its opacity.
  if (location <= first.location) return first.colorData;
  if (location >= last.location) return last.colorData;
  // The first stop lies before the location and the last one after it, so a match exists and has a
  // predecessor, even while a dragged stop is out of order. `before` is strictly below the
  // location and `after` is not, so the division for `t` can't be by zero. Two stops at the same
  // place make a hard edge.
  const next = stops.findIndex((stop) => stop.location >= location);
  const [before, after] = [stops[next - 1]!, stops[next]!];
  const t = (location - before.location) / (after.location - before.location);
  const blend = (channel: "red" | "green" | "blue") =>
    before.colorData[channel] + (after.colorData[channel] - before.colorData[channel]) * t;
  return CodableColor.make(blend("red"), blend("green"), blend("blue"));
}

/** The colour in which a point of the painted area is drawn. */
function colorAt(gradient: GradientConfig, { x, y }: Point, { width, height }: Size): CodableColor {
  const { gradientType, angle, centerX, centerY } = gradient;
  // The stored angle has 0 pointing up, while `cos` and `sin` have 0 pointing right, hence the 90
  // degrees taken off. An angle of 135 becomes 45, towards the lower right.
  const direction = ((angle - 90) * Math.PI) / 180;
  const [dx, dy] = [x - centerX * width, y - centerY * height];
  switch (gradientType) {
    case "linear": {
      const [across, down] = [Math.cos(direction) * width, Math.sin(direction) * height];
      // Projects the point, seen from the middle of the area, onto the gradient's direction scaled
      // by width and height. At 180 degrees and a height of 200, `down` is 200: the top edge gives
      // location 0, the middle 0.5 and the bottom edge 1. At slanted angles corners can fall
      // outside 0 to 1 and take an outer stop's colour. The stored centre plays no part here.
      const way = (x - width / 2) * across + (y - height / 2) * down;
      return interpolatedColor(gradient, 0.5 + way / (across ** 2 + down ** 2));
    }
    case "radial": {
      // The radius reaches to the farthest corner, so location 1 falls exactly there. With
      // `centerX` 0.2 and a width of 100, the farther side is 80 away.
      const farthestX = Math.max(centerX, 1 - centerX) * width;
      const farthestY = Math.max(centerY, 1 - centerY) * height;
      return interpolatedColor(gradient, Math.hypot(dx, dy) / Math.hypot(farthestX, farthestY));
    }
    case "angular": {
      // Location 0 lies in the direction of the angle, and locations grow clockwise. Taking off
      // the floor wraps negative turns into the range from 0 up to 1: -0.25 becomes 0.75.
      const turns = (Math.atan2(dy, dx) - direction) / (2 * Math.PI);
      return interpolatedColor(gradient, turns - Math.floor(turns));
    }
  }
}

/**
 * Takes only the stops and the angle, so the type and centre of the gradient survive. The stops
 * are the preset's own array with its ids, not a copy, and must not be changed in place.
 */
function withPreset(gradient: GradientConfig, preset: GradientPreset): GradientConfig {
  return { ...gradient, stops: preset.config.stops, angle: preset.config.angle };
}

/** Whether it paints like the default gradient; a default read back from bytes does not. */
function isVisuallyDefault(gradient: GradientConfig): boolean {
  return (
    gradient.angle === DEFAULT_GRADIENT.angle &&
    gradient.gradientType === DEFAULT_GRADIENT.gradientType &&
    gradient.centerX === DEFAULT_GRADIENT.centerX &&
    gradient.centerY === DEFAULT_GRADIENT.centerY &&
    gradient.stops.length === DEFAULT_GRADIENT.stops.length &&
    gradient.stops.every((stop, index) => {
      // The lengths were compared first, so a stop exists at this index. Ids are left out of the
      // comparison.
      const other = DEFAULT_GRADIENT.stops[index]!;
      return (
        stop.location === other.location && CodableColor.equals(stop.colorData, other.colorData)
      );
    })
  );
}
