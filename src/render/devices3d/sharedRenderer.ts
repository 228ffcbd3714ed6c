import { WebGLRenderer } from "three";

let renderer: WebGLRenderer | "unavailable" | undefined;

/**
 * The one 3D renderer, as a browser allows only a few 3D contexts at once; none where 3D drawing is
 * impossible. Its canvas is reused by every picture.
 */
export function sharedRenderer(): WebGLRenderer | undefined {
  renderer ??= createRenderer();
  return renderer === "unavailable" ? undefined : renderer;
}

function createRenderer(): WebGLRenderer | "unavailable" {
  try {
    const canvas = new OffscreenCanvas(1, 1);
    const created = new WebGLRenderer({ canvas, alpha: true, antialias: true });
    created.setClearColor(0x000000, 0);
    return created;
  } catch (error) {
    console.warn("3D rendering is unavailable; 3D device frames will draw flat", error);
    return "unavailable";
  }
}
