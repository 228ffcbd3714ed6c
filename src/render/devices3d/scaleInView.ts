import { MathUtils, Mesh, Vector3 } from "three";
import type { Object3D, PerspectiveCamera } from "three";

/**
 * The largest scale at which the camera, on the z axis, sees all of a model with `center` moved onto
 * that axis. What is nearer to the camera looks larger than the model's box tells.
 */
export function scaleInView(model: Object3D, center: Vector3, camera: PerspectiveCamera): number {
  const halfHeight = Math.tan(MathUtils.degToRad(camera.fov / 2));
  const halfWidth = halfHeight * camera.aspect;
  const vertex = new Vector3();
  let farthest = 0;
  model.traverse((node) => {
    if (!(node instanceof Mesh)) return;
    const positions = node.geometry.getAttribute("position");
    for (let index = 0; index < positions.count; index++) {
      vertex.fromBufferAttribute(positions, index).applyMatrix4(node.matrixWorld);
      const across = Math.abs(vertex.x - center.x) / halfWidth;
      const down = Math.abs(vertex.y - center.y) / halfHeight;
      farthest = Math.max(farthest, Math.max(across, down) + vertex.z);
    }
  });
  return camera.position.z / farthest;
}
