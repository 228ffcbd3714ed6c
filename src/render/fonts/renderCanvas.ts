import "./lookAlikeFaces.ts";

/**
 * A canvas for drawing and measuring document content. Its language and direction are fixed, so
 * that line metrics and glyph fallback don't follow the language of the interface.
 */
export function renderCanvas(): HTMLCanvasElement {
  const canvas = document.createElement("canvas");
  canvas.lang = "en";
  canvas.dir = "ltr";
  return canvas;
}
