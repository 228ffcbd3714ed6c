/*
 * Paints camera lenses as stacks of circles from the outside in. Each smaller disc hides the
 * middle of what lies below it, so the order of the fills decides which rings remain visible.
 * Sizes and offsets are fractions of the given radius, which lets one drawing serve cameras of
 * different sizes. Highlights come last, since any later disc would cover them.
 */
import { fillCircle } from "#render/devices/primitives.ts";
import { paintRim } from "./metal.ts";
import type { Metal } from "./metal.ts";

/** A small dark lens behind glass: its coating glimmers blue. */
export function drawFrontCamera(
  surface: CanvasRenderingContext2D,
  x: number,
  y: number,
  radius: number,
): void {
  fillCircle(surface, x, y, radius, "#0b0c10");
  fillCircle(surface, x, y, radius * 0.86, "#030408");
  // The gradient starts below the centre but ends on a circle around it, which moves the brightest
  // blue into the lower half.
  const glass = surface.createRadialGradient(x, y + radius * 0.3, 0, x, y, radius * 0.66);
  glass.addColorStop(0, "#1c2a52");
  glass.addColorStop(0.55, "#0e1430");
  glass.addColorStop(1, "#05060d");
  fillCircle(surface, x, y, radius * 0.66, glass);
  fillCircle(surface, x, y, radius * 0.26, "#020309");
  fillCircle(
    surface,
    x - radius * 0.2,
    y - radius * 0.3,
    radius * 0.1,
    "rgba(150, 150, 215, 0.55)",
  );
}

/** A large camera on the back of a device: a metal ring around stacked lenses. */
export function drawRearCamera(
  surface: CanvasRenderingContext2D,
  x: number,
  y: number,
  radius: number,
  ring: Metal,
): void {
  const box = { x: x - radius, y: y - radius, width: 2 * radius, height: 2 * radius };
  // For a radius of 142 the ring is about 18 pixels wide, and the black disc fills the rest.
  const ringWidth = radius * 0.13;
  paintRim(surface, box, radius, ringWidth, ring);
  fillCircle(surface, x, y, radius - ringWidth, "#020203");
  // Black at the top and grey at the bottom. The next disc covers all but a ring of 0.05 radii, so
  // the barrel catches light only along its lower side.
  const barrel = surface.createLinearGradient(x, y - radius, x, y + radius);
  barrel.addColorStop(0.1, "#000");
  barrel.addColorStop(0.9, "#26272c");
  fillCircle(surface, x, y, radius * 0.78, barrel);
  fillCircle(surface, x, y, radius * 0.73, "#050508");

  // Ends at 0.6 while the disc ends at 0.58, so the darkest stop falls just outside it.
  const coating = surface.createRadialGradient(x, y + radius * 0.2, 0, x, y, radius * 0.6);
  coating.addColorStop(0, "#0a0b14");
  coating.addColorStop(0.45, "#10132b");
  coating.addColorStop(0.75, "#1d2450");
  coating.addColorStop(0.92, "#0d1026");
  coating.addColorStop(1, "#020206");
  fillCircle(surface, x, y, radius * 0.58, coating);
  fillCircle(surface, x, y, radius * 0.3, "#04040a");
  const iris = surface.createRadialGradient(x, y - radius * 0.08, 0, x, y, radius * 0.24);
  iris.addColorStop(0, "#000");
  iris.addColorStop(0.8, "#0b0d20");
  iris.addColorStop(1, "#2b2450");
  fillCircle(surface, x, y, radius * 0.24, iris);

  // A window is mirrored in the upper half, and faintly once more below.
  surface.save();
  // The clip stays just inside the 0.73 disc and keeps the reflection off the barrel and the metal
  // ring.
  surface.beginPath();
  surface.arc(x, y, radius * 0.72, 0, 2 * Math.PI);
  surface.clip();
  const mirrored = surface.createLinearGradient(x, y - radius * 0.72, x, y - radius * 0.05);
  mirrored.addColorStop(0, "rgba(214, 226, 255, 0.22)");
  mirrored.addColorStop(1, "rgba(214, 226, 255, 0)");
  surface.beginPath();
  // The ellipse rises beyond the clip, which trims its top. Its lower edge lies 0.2 radii above
  // the centre, where the gradient has not quite faded out, so a faint curved border remains.
  surface.ellipse(x, y - radius * 0.62, radius * 0.62, radius * 0.42, 0, 0, 2 * Math.PI);
  surface.fillStyle = mirrored;
  surface.fill();
  surface.restore();
  fillCircle(
    surface,
    x + radius * 0.2,
    y + radius * 0.26,
    radius * 0.05,
    "rgba(170, 150, 235, 0.5)",
  );
}
