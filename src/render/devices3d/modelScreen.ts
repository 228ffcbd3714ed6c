/** The two ways in which a model shows a screenshot on its screen. */
import { BufferAttribute, Mesh, Shape, ShapeGeometry } from "three";
import type { Material, Object3D } from "three";
import type { DeviceModelSpec } from "#domain/deviceFrames/records.ts";
import { DeviceModelSnapshot } from "./DeviceModelSnapshot.ts";
import { worldBounds } from "./worldBounds.ts";

/** The corner radius of the plane for a screen of height 1. */
const PLANE_CORNER_RADIUS = 0.075;
const SEGMENTS_PER_CORNER = 24;
/** In the model's own units. */
const GAP_BEFORE_DEVICE = 0.001;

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

/** A plane with rounded corners, just before the device, covers the screen mesh. */
export function addScreenOverlayPlane(
  content: Object3D,
  screenMaterialName: string,
  screen: Material,
): void {
  const mesh = findScreenMesh(content, screenMaterialName);
  if (!mesh) return;
  const { width, height, center } = worldBounds(mesh);
  if (width <= 0.001 || height <= 0.001) return;

  const radius = Math.min(width / 2, height * PLANE_CORNER_RADIUS);
  const geometry = new ShapeGeometry(roundedRect(width, height, radius), SEGMENTS_PER_CORNER);
  const position = geometry.getAttribute("position");
  const uv = geometry.getAttribute("uv");
  for (let vertex = 0; vertex < position.count; vertex++) {
    uv.setXY(vertex, position.getX(vertex) / width + 0.5, 0.5 - position.getY(vertex) / height);
  }
  const plane = new Mesh(geometry, screen);
  plane.name = "screenTextureOverlay";
  plane.position.set(center.x, center.y, worldBounds(content).front + GAP_BEFORE_DEVICE);
  content.add(plane);
}

function findScreenMesh(content: Object3D, screenMaterialName: string): Mesh | undefined {
  let found: Mesh | undefined;
  content.traverse((node) => {
    if (found || !(node instanceof Mesh) || Array.isArray(node.material)) return;
    if ((node.material as Material).name === screenMaterialName) found = node;
  });
  return found;
}

/** Centred on the origin. */
function roundedRect(width: number, height: number, radius: number): Shape {
  const x = width / 2;
  const y = height / 2;
  return new Shape()
    .moveTo(-x + radius, -y)
    .lineTo(x - radius, -y)
    .quadraticCurveTo(x, -y, x, -y + radius)
    .lineTo(x, y - radius)
    .quadraticCurveTo(x, y, x - radius, y)
    .lineTo(-x + radius, y)
    .quadraticCurveTo(-x, y, -x, y - radius)
    .lineTo(-x, -y + radius)
    .quadraticCurveTo(-x, -y, -x + radius, -y);
}
