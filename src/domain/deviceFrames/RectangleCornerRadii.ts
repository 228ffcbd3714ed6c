/** Leading is the left side and trailing the right, in every language. */
export interface RectangleCornerRadii {
  readonly topLeading: number;
  readonly bottomLeading: number;
  readonly bottomTrailing: number;
  readonly topTrailing: number;
}

export const RectangleCornerRadii = { make, uniform, top, rotatedClockwise };

function make(
  topLeading = 0,
  bottomLeading = 0,
  bottomTrailing = 0,
  topTrailing = 0,
): RectangleCornerRadii {
  return { topLeading, bottomLeading, bottomTrailing, topTrailing };
}

function uniform(radius: number): RectangleCornerRadii {
  return make(radius, radius, radius, radius);
}

function top(radius: number): RectangleCornerRadii {
  return make(radius, 0, 0, radius);
}

/** The radii of the same rectangle after a quarter turn clockwise. */
function rotatedClockwise(radii: RectangleCornerRadii): RectangleCornerRadii {
  return make(radii.bottomLeading, radii.bottomTrailing, radii.topTrailing, radii.topLeading);
}
