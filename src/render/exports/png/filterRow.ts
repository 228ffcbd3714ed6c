type Pixels = Uint8Array | Uint8ClampedArray;

const UP_FILTER = 2;

/**
 * One line of a truecolour PNG from RGBA pixels: the filter's type, then each colour byte less the
 * one of the pixel above.
 */
export function filterRow(row: Pixels, above: Pixels, target: Uint8Array, at: number): void {
  target[at] = UP_FILTER;
  for (let from = 0, to = at + 1; from < row.length; from += 4, to += 3) {
    target[to] = row[from]! - above[from]!;
    target[to + 1] = row[from + 1]! - above[from + 1]!;
    target[to + 2] = row[from + 2]! - above[from + 2]!;
  }
}
