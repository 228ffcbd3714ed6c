import { Box3, Vector3 } from "three";
import type { Object3D } from "three";

export interface WorldBounds {
  readonly width: number;
  readonly height: number;
  readonly center: Vector3;
  /** The largest z. */
  readonly front: number;
}

/** The box, along the axes of the scene, of everything under a node as it stands turned now. */
export function worldBounds(node: Object3D): WorldBounds {
  node.updateWorldMatrix(true, true);
  const box = new Box3().setFromObject(node, true);
  const size = box.getSize(new Vector3());
  return {
    width: size.x,
    height: size.y,
    center: box.getCenter(new Vector3()),
    front: box.max.z,
  };
}
