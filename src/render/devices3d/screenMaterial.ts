import { DoubleSide, MeshBasicMaterial } from "three";

/**
 * Takes the screenshot this many steps larger than the picture has pixels for: the picture is drawn
 * smaller, and small type stays crisp.
 */
const SHARPNESS = 0.5;

/** Shows a screenshot as it is, in any light. */
export function screenMaterial(): MeshBasicMaterial {
  const material = new MeshBasicMaterial({ color: "white", side: DoubleSide, toneMapped: false });
  material.onBeforeCompile = (program) => {
    program.fragmentShader = program.fragmentShader.replace(
      "#include <map_fragment>",
      `#ifdef USE_MAP
        diffuseColor *= texture2D(map, vMapUv, -${SHARPNESS});
      #endif`,
    );
  };
  return material;
}
