/** The two ways in which a model shows a screenshot on its screen. */
import { BufferAttribute, Mesh } from "three";
import type { Material, Object3D } from "three";
import type { DeviceModelSpec } from "#domain/deviceFrames/DeviceFrame.ts";
import { DeviceModelSnapshot } from "./DeviceModelSnapshot.ts";

/** The gap in the model's own units. */
const GAP_BEFORE_SCREEN = 0.001;

/** The screen mesh itself wears `screen`, the picture stretched over all of it. */
export function replaceScreenMaterial(
  content: Object3D,
  { screenMaterialName, screenUVPadding, screenUVOffsetY }: DeviceModelSpec,
  screen: Material,
): void {
  const mesh = findScreenMesh(content, screenMaterialName);
  if (!mesh) return;
  mesh.geometry = mesh.geometry.clone();
  const { uv } = mesh.geometry.attributes;
  if (uv) {
    const coordinates = Float32Array.from({ length: uv.count * 2 }, (_, index) =>
      uv.getComponent(index >> 1, index & 1),
    );
    DeviceModelSnapshot.remapScreenUVs(coordinates, screenUVPadding, screenUVOffsetY);
    mesh.geometry.setAttribute("uv", new BufferAttribute(coordinates, 2));
  }
  mesh.material = screen;
}

/**
 * A plane in the outline of the screen mesh, just before it, shows the picture: what the device has
 * on its screen, a camera or the border's round corners, stays in front.
 */
export function addScreenOverlayPlane(
  content: Object3D,
  screenMaterialName: string,
  screen: Material,
): void {
  const mesh = findScreenMesh(content, screenMaterialName);
  if (!mesh) return;
  const geometry = mesh.geometry.clone();
  geometry.computeBoundingBox();
  const { min, max } = geometry.boundingBox!;
  const position = geometry.getAttribute("position");
  const coordinates = Float32Array.from({ length: position.count * 2 }, (_, index) =>
    index % 2 === 0
      ? (position.getX(index >> 1) - min.x) / (max.x - min.x)
      : (max.y - position.getY(index >> 1)) / (max.y - min.y),
  );
  geometry.setAttribute("uv", new BufferAttribute(coordinates, 2));
  const plane = new Mesh(geometry, screen);
  plane.name = "screenTextureOverlay";
  plane.position.z = GAP_BEFORE_SCREEN;
  mesh.add(plane);
}

function findScreenMesh(content: Object3D, screenMaterialName: string): Mesh | undefined {
  let found: Mesh | undefined;
  content.traverse((node) => {
    if (found || !(node instanceof Mesh) || Array.isArray(node.material)) return;
    if ((node.material as Material).name === screenMaterialName) found = node;
  });
  return found;
}
