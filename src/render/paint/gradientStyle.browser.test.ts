/*
 * Compares two accounts of the same gradient: the canvas style from `gradientStyle` and the colour
 * that `GradientConfig.colorAt` computes for a point. They must agree for each gradient type.
 */
import { expect, test } from "vitest";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { GRADIENT_TYPES, GradientConfig } from "#domain/document/fills/GradientConfig.ts";
import { gradientStyle } from "./gradientStyle.ts";

/**
 * With unequal sides, a mix-up of width and height shows in the colours.
 */
const SIZE = { width: 200, height: 400 };

test.each(GRADIENT_TYPES)("a %s gradient is drawn in the colours that it tells", (gradientType) => {
  const stops = [CodableColor.white, CodableColor.make(0.2, 0, 0.4), CodableColor.make(1, 0.5, 0)];
  // The three stops lie at 0, 0.5 and 1.
  const gradient: GradientConfig = {
    ...GradientConfig.make(),
    stops: stops.map((colorData, index) => ({ id: `${index}`, colorData, location: index / 2 })),
    gradientType,
    angle: 30,
    centerX: 0.3,
    centerY: 0.6,
  };
  const context = new OffscreenCanvas(SIZE.width, SIZE.height).getContext("2d")!;
  context.fillStyle = gradientStyle(context, gradient, SIZE);
  context.fillRect(0, 0, SIZE.width, SIZE.height);
  for (const [x, y] of [
    [20, 10],
    [150, 90],
    [100, 200],
    [30, 350],
  ] as const) {
    const drawn = context.getImageData(x, y, 1, 1).data;
    // A pixel's colour is that of its middle, hence the half added to each coordinate.
    const told = GradientConfig.colorAt(gradient, { x: x + 0.5, y: y + 0.5 }, SIZE);
    for (const [index, channel] of [told.red, told.green, told.blue].entries()) {
      // Channels run from 0 to 1, so 0.2 is compared as 51; rounding may cost less than three
      // levels.
      expect(Math.abs(drawn[index]! - 255 * channel)).toBeLessThan(3);
    }
  }
});
