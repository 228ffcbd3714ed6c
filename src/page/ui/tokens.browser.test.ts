import { afterEach, expect, test } from "vitest";
import "./base.css";

afterEach(() => document.documentElement.removeAttribute("style"));

const SURFACES = ["surface-workspace", "surface", "surface-raised", "surface-field"];

/** The texts in each colour, and the tints and fills on which they stand. */
const TEXTS: readonly (readonly [text: string, on: readonly string[]])[] = [
  ["text", ["surface-hover", "surface-pressed", "accent-tint"]],
  ["text-muted", ["surface-tint", "surface-hover", "accent-tint"]],
  ["accent-strong", ["surface-tint", "accent-tint"]],
  ["language-text", ["language-tint"]],
  ["destructive", ["surface-tint"]],
  ["warning", ["surface-tint"]],
  ["success", ["surface-tint"]],
];

/** Lays the colours over each other and reads what comes of them. */
function luminance(...names: readonly string[]): number {
  const pixel = new OffscreenCanvas(1, 1).getContext("2d")!;
  const probe = document.body.appendChild(document.createElement("i"));
  for (const name of names) {
    probe.style.color = `var(--${name})`;
    pixel.fillStyle = getComputedStyle(probe).color;
    pixel.fillRect(0, 0, 1, 1);
  }
  probe.remove();
  const [red = 0, green = 0, blue = 0] = [...pixel.getImageData(0, 0, 1, 1).data].map((part) => {
    const share = part / 255;
    return share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

function contrast(text: string, ...behind: readonly string[]): number {
  const [dark = 0, light = 0] = [luminance(text), luminance(...behind)].toSorted((a, b) => a - b);
  return (light + 0.05) / (dark + 0.05);
}

test.each(["light", "dark"])("every text can be read on what lies behind it, %s", (scheme) => {
  document.documentElement.style.colorScheme = scheme;
  const places = TEXTS.flatMap(([text, tints]) =>
    SURFACES.flatMap((surface) => [[text, surface], ...tints.map((tint) => [text, surface, tint])]),
  );
  const faint = [...places, ["accent-text", "accent"], ["accent-text", "destructive-fill"]]
    .map(([text = "", ...behind]) => ({ text, behind, contrast: contrast(text, ...behind) }))
    .filter((place) => place.contrast < 4.5);
  expect(faint).toEqual([]);
});
