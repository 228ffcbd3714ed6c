/** The two finishes of a device's body, in the colour that the user picks. */
import { Mesh, MeshLambertMaterial, MeshStandardMaterial } from "three";
import type { Color, Material, Object3D } from "three";
import type { DeviceBodyFinish } from "#domain/document/shapes/DeviceBodyMaterial.ts";

/**
 * Holds a material under the name of each finish, so that `DeviceModel` can switch a mesh with
 * `part[finish]`.
 */
export interface BodyPart extends Readonly<Record<DeviceBodyFinish, Material>> {
  readonly mesh: Mesh;
}

/** The parts of the body with both materials; they keep the loaded ones until first rendered. */
export function styleBody(content: Object3D, screenMaterialName: string, tint: Color): BodyPart[] {
  const parts: BodyPart[] = [];
  content.traverse((node) => {
    // A mesh with a list of materials fails this test too and stays as loaded.
    if (!(node instanceof Mesh) || !(node.material instanceof MeshStandardMaterial)) return;
    if (!isBodyMaterial(node.material, screenMaterialName)) return;
    parts.push({
      mesh: node,
      glossy: tinted(glossy(node.material), tint),
      matte: tinted(matte(node.material), tint),
    });
  });
  return parts;
}

function isBodyMaterial({ name }: Material, screenMaterialName: string): boolean {
  // Upper and lower case count alike: "Camera_Lens" is no body part, so it keeps its loaded
  // material and takes no tint.
  return name !== screenMaterialName && !/glass|lens/i.test(name);
}

/**
 * Works on a clone, as other meshes may use the loaded material. The maps go because they would
 * scale the fixed values from place to place.
 */
function glossy(loaded: MeshStandardMaterial): MeshStandardMaterial {
  const material = loaded.clone();
  material.metalnessMap = null;
  material.roughnessMap = null;
  material.metalness = 1;
  material.roughness = 0;
  return material;
}

function matte(loaded: MeshStandardMaterial): MeshLambertMaterial {
  const { name, map, color, normalMap, transparent, opacity, side } = loaded;
  const material = new MeshLambertMaterial({ map, normalMap, transparent, opacity, side });
  material.name = name;
  material.color.copy(color);
  return material;
}

/** Colours all light that leaves the material, its highlights too. */
function tinted<Tinted extends Material>(material: Tinted, tint: Color): Tinted {
  // The uniform holds the shared `Color` itself, so a later change of the tint shows without a new
  // program. The factor goes in right after the chunk that writes `gl_FragColor`.
  material.onBeforeCompile = (program) => {
    program.uniforms["deviceTint"] = { value: tint };
    program.fragmentShader = `uniform vec3 deviceTint;\n${program.fragmentShader}`.replace(
      "#include <opaque_fragment>",
      "#include <opaque_fragment>\ngl_FragColor.rgb *= deviceTint;",
    );
  };
  // One fixed key will do: the change to the shader is the same for every tint, and the colour is
  // only a uniform.
  material.customProgramCacheKey = () => "deviceTint";
  return material;
}
