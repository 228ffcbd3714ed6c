import type { Size } from "#domain/core/geometry.ts";

/**
 * An app's screen as a PNG file as large as real ones: 1.7 MB. Each number gives another one. Tests
 * hand the function over to a page as it stands, so it calls nothing of this project.
 */
export function captureFile({ width, height, index }: Size & { index: number }): Promise<Blob> {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext("2d")!;
  // In bands: a gradient is dithered, which no app's screen is, and makes files of 4 MB.
  for (let y = 0; y < height; y += 12) {
    context.fillStyle = `hsl(${index * 47 + (90 * y) / height} 65% ${60 - (30 * y) / height}%)`;
    context.fillRect(0, y, width, 12);
  }
  // The grain of a photo over a part of the screen; the rest is the plain colours of an app.
  const photo = context.getImageData(0, 300, width, 800);
  let seed = index + 1;
  for (let at = 0; at < photo.data.length; at += 4) {
    seed = (seed * 1_103_515_245 + 12_345) % 2_147_483_648;
    const grain = (seed >> 16) % 13;
    for (const part of [0, 1, 2]) photo.data[at + part]! += grain;
  }
  context.putImageData(photo, 0, 300);
  context.fillStyle = "#fff";
  context.font = "44px sans-serif";
  for (let y = 1200; y < height; y += 90) {
    context.fillText(`Entry ${y}.${index}: what the day brings, and where it is`, 60, y);
  }
  return canvas.convertToBlob({ type: "image/png" });
}
