/** The covers of invented podcasts, as SVG in a box of 200 by 200. */
const wide = (x: number, y: number, size: number, fill: string, line: string) =>
  `<text x="${x}" y="${y}" font-family="Unbounded Bold" font-size="${size}" fill="${fill}">${line}</text>`;

const rings = Array.from(
  { length: 7 },
  (_, index) =>
    `<circle cx="100" cy="210" r="${24 + index * 24}" fill="none" stroke="#FF4D2E" stroke-width="11"/>`,
).join("");
const rays = Array.from(
  { length: 16 },
  (_, index) =>
    `<path d="M130 72L124 -130H136Z" fill="#FFE14A" transform="rotate(${index * 22.5} 130 72)"/>`,
).join("");
const stairs = Array.from(
  { length: 7 },
  (_, index) =>
    `<rect x="${index * 30}" y="${186 - index * 22}" width="31" height="200" fill="${index % 2 ? "#103B2E" : "#17513F"}"/>`,
).join("");

export const COVERS = {
  basement: `<rect width="200" height="200" fill="#FFF0DC"/>${rings}${wide(14, 40, 21, "#1B1024", "Basement")}${wide(14, 66, 21, "#1B1024", "Radio")}`,
  noon: `<rect width="200" height="200" fill="#FF6FA8"/>${rays}<circle cx="130" cy="72" r="36" fill="#FF4D2E"/>${wide(14, 152, 23, "#1B1024", "High")}${wide(14, 182, 23, "#1B1024", "Noon?")}`,
  stairs: `<rect width="200" height="200" fill="#8BE0B4"/>${stairs}${wide(14, 42, 19, "#103B2E", "Third Floor")}`,
  moth: `<rect width="200" height="200" fill="#221A4A"/><circle cx="100" cy="86" r="46" fill="#FFE9A8"/><path d="M100 92C70 60 34 66 30 96C28 118 70 124 100 104C130 124 172 118 170 96C166 66 130 60 100 92Z" fill="#7B5CFF"/><path d="M100 104C84 118 78 136 88 146C96 140 100 126 100 104C100 126 104 140 112 146C122 136 116 118 100 104Z" fill="#A48BFF"/>${wide(14, 184, 20, "#FFE9A8", "Night Moth")}`,
  salt: `<rect width="200" height="200" fill="#2E6BFF"/><path d="M0 120Q25 96 50 120T100 120T150 120T200 120V200H0Z" fill="#BFE3FF"/><path d="M0 146Q25 122 50 146T100 146T150 146T200 146V200H0Z" fill="#fff"/>${wide(14, 46, 25, "#fff", "Salt")}${wide(14, 74, 25, "#fff", "Letters")}`,
  echo: `<rect width="200" height="200" fill="#FFC531"/><path d="M20 120A80 80 0 0 1 180 120M48 120A52 52 0 0 1 152 120M76 120A24 24 0 0 1 124 120" fill="none" stroke="#1B1024" stroke-width="13"/>${wide(14, 180, 27, "#1B1024", "Echo, 3")}`,
} as const;

export type Cover = keyof typeof COVERS;

export function cover(name: Cover, size: number, radius: number): string {
  return `<svg width="${size}" height="${size}" viewBox="0 0 200 200" style="border-radius:${radius}px">${COVERS[name]}</svg>`;
}
