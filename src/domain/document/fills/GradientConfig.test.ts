/*
 * Checks the gradient editing functions on small hand-made gradients. Most cases build their input
 * with `gradient`, whose stops have their index as id, so results can be compared as short lists
 * of ids or locations. Where `toBe` is used, the test asks for the very same object, not just an
 * equal one.
 */
import { expect, test } from "vitest";
import { CodableColor } from "./CodableColor.ts";
import { GradientConfig } from "./GradientConfig.ts";
import { GRADIENT_PRESETS } from "./gradientPresets.ts";

const { black, white } = CodableColor;

/**
 * The first stop is half-transparent black and the others are white, so a test can tell a stop's
 * own colour from an opaque blend. Called without locations, it gives a gradient with no stops.
 */
function gradient(...locations: number[]): GradientConfig {
  const stops = locations.map((location, index) => ({
    id: String(index),
    colorData: index === 0 ? CodableColor.make(0, 0, 0, 0.5) : white,
    location,
  }));
  return { ...GradientConfig.make(), stops };
}

// The last three rows test the snapping: 46 is within 3 degrees of 45 and sticks, 52 is 7 away and
// stays, and 358.5 sticks to 360, which must come out as 0.
test.each([
  [0, -10, 0],
  [10, 0, 90],
  [0, 10, 180],
  [Math.sin(toRadians(46)), -Math.cos(toRadians(46)), 45],
  [Math.sin(toRadians(52)), -Math.cos(toRadians(52)), 52],
  [Math.sin(toRadians(358.5)), -Math.cos(toRadians(358.5)), 0],
])("a pointer at (%d, %d) turns the wheel to %d", (dx, dy, angle) => {
  expect(GradientConfig.wheelAngle(dx, dy)).toBeCloseTo(angle, 9);
});

function toRadians(degrees: number): number {
  return (degrees * Math.PI) / 180;
}

test("a new stop lands after the one at its place, within the bar", () => {
  const { gradient: added, stopId } = GradientConfig.addingStop(gradient(0, 0.5, 1), black, 0.5);
  // The new stop ties with "1" at 0.5 and must come after it.
  expect(added.stops.map(({ id }) => id)).toEqual(["0", "1", stopId, "2"]);
  expect(GradientConfig.addingStop(gradient(0, 1), black, 7).gradient.stops[2]!.location).toBe(1);
});

test("a dragged stop passes its neighbours and is sorted in when it is dropped", () => {
  const dragged = GradientConfig.movingStop(gradient(0, 0.5, 1), "0", 0.7);
  expect(dragged.stops.map(({ location }) => location)).toEqual([0.7, 0.5, 1]);
  const dropped = GradientConfig.sorted(dragged);
  expect(dropped.stops.map(({ id }) => id)).toEqual(["1", "0", "2"]);
  // An ascending list gives back the same object, so sorting again makes no new gradient.
  expect(GradientConfig.sorted(dropped)).toBe(dropped);
});

test("two stops always remain", () => {
  const two = GradientConfig.removingStop(gradient(0, 0.5, 1), "1");
  expect(two.stops.map(({ id }) => id)).toEqual(["0", "2"]);
  expect(GradientConfig.removingStop(two, "0")).toBe(two);
});

test("a reversed gradient runs the other way", () => {
  const { stops } = GradientConfig.reversed(gradient(0, 0.3, 1));
  expect(stops.map(({ id, location }) => [id, location])).toEqual([
    ["2", 0],
    ["1", 0.7],
    ["0", 1],
  ]);
});

test("the bar shows opaque blends between stops and the stops' own colours beyond them", () => {
  const bar = gradient(0.25, 0.75, 1);
  for (const location of [0.1, 0.25]) {
    expect(GradientConfig.interpolatedColor(bar, location)).toBe(bar.stops[0]!.colorData);
  }
  // Halfway between 0.25 and 0.75, black and white blend to 0.5 in each channel, and the first
  // stop's opacity of 0.5 is left out.
  expect(GradientConfig.interpolatedColor(bar, 0.5)).toEqual(CodableColor.make(0.5, 0.5, 0.5));
  expect(GradientConfig.interpolatedColor(gradient(), 0.3)).toBe(white);
});

test("a preset applied twice changes nothing more, and keeps the type and centre", () => {
  const radial: GradientConfig = { ...gradient(0, 1), gradientType: "radial", centerX: 0.2 };
  const sea = GRADIENT_PRESETS.find(({ label }) => label === "Deep Sea")!;
  const applied = GradientConfig.withPreset(radial, sea);
  expect(applied).toMatchObject({ gradientType: "radial", centerX: 0.2, angle: 180 });
  // This holds because the preset keeps its stop ids; fresh ids on each use would make the two
  // results differ.
  expect(GradientConfig.withPreset(applied, sea)).toEqual(applied);
  expect(GRADIENT_PRESETS).toHaveLength(16);
  // The first preset has other stop ids than the default gradient, so ids must not count in the
  // comparison.
  expect(GradientConfig.isVisuallyDefault(GRADIENT_PRESETS[0]!.config)).toBe(true);
});
