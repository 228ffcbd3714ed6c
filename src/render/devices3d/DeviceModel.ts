import {
  AmbientLight,
  Color,
  DirectionalLight,
  Group,
  MathUtils,
  PerspectiveCamera,
  PointLight,
  Scene,
  SRGBColorSpace,
} from "three";
import type { Object3D, WebGLRenderer } from "three";
import type { DeviceModelSpec } from "#domain/deviceFrames/DeviceFrame.ts";
import { DeviceBodyMaterial } from "#domain/document/shapes/DeviceBodyMaterial.ts";
import { DeviceLighting } from "#domain/document/shapes/DeviceLighting.ts";
import { styleBody } from "./bodyMaterials.ts";
import type { BodyPart } from "./bodyMaterials.ts";
import type { DeviceModelRequest } from "./DeviceModelRequest.ts";
import { addScreenOverlayPlane, replaceScreenMaterial } from "./modelScreen.ts";
import { renderPicture } from "./renderPicture.ts";
import { scaleInView } from "./scaleInView.ts";
import { screenMaterial } from "./screenMaterial.ts";
import type { ScreenTexture } from "./screenTextures.ts";
import { worldBounds } from "./worldBounds.ts";

/** Turns the light intensities of documents into those of the renderer. */
const LIGHT_UNIT = (Math.PI / 1000) * 2 ** -0.7;
/** Degrees, from the top of the picture to its bottom. */
const FIELD_OF_VIEW = 22;
/** The share of the picture's width and height that a device may fill. */
const VIEWPORT_INSET = 0.9;

/** A loaded model, shared by every device that shows it: posed, lit and tinted for each picture. */
export class DeviceModel {
  readonly #scene = new Scene();
  /** Carries the pose, and what fits the posed device to the picture. */
  readonly #presentation = new Group();
  /** Carries the turn of the model itself, beneath any pose. */
  readonly #orientation = new Group();
  readonly #camera = new PerspectiveCamera(FIELD_OF_VIEW, 1, 0.1, 100);
  readonly #ambient = new AmbientLight("white");
  readonly #key = new PointLight("white", 1, 0, 0);
  readonly #rim = new DirectionalLight("white");
  /** Read by every body material. */
  readonly #tint = new Color("white");
  readonly #body: readonly BodyPart[];
  /** The turn of the model itself, in radians. */
  readonly #baseYaw: number;
  readonly #screen = screenMaterial();

  constructor(content: Object3D, spec: DeviceModelSpec) {
    this.#baseYaw = MathUtils.degToRad(spec.baseYawDegrees);
    content.name = "deviceModelContent";
    this.#body = styleBody(content, spec.screenMaterialName, this.#tint);
    if (spec.screenRenderingMode === "replaceMaterial") {
      replaceScreenMaterial(content, spec, this.#screen);
    } else {
      addScreenOverlayPlane(content, spec.screenMaterialName, this.#screen);
    }
    const { center, height } = worldBounds(content);
    const scale = height > 0 ? spec.targetBodyHeight / height : 1;
    content.scale.setScalar(scale);
    content.position.copy(center).multiplyScalar(-scale);

    this.#orientation.add(content);
    this.#presentation.add(this.#orientation);
    this.#camera.position.z = spec.cameraDistance;
    this.#key.position.set(-1.8, 2.4, 4.6);
    this.#rim.position
      .set(0, 0, 1)
      .applyAxisAngle({ x: 0, y: 1, z: 0 }, MathUtils.degToRad(35))
      .applyAxisAngle({ x: 1, y: 0, z: 0 }, MathUtils.degToRad(-15));
    this.#scene.add(this.#presentation, this.#ambient, this.#key, this.#rim, this.#rim.target);
  }

  /** A new picture of the model. Without a screenshot its screen is white. */
  render(
    renderer: WebGLRenderer,
    request: DeviceModelRequest,
    screenshot: ScreenTexture | undefined,
  ): Promise<ImageBitmap> {
    const { pixelSize, pitch, yaw } = request;
    this.#showOnScreen(request, screenshot);
    this.#paintBody(request);
    this.#light(request.lighting);
    const landscapeTurn = request.isLandscape ? Math.PI / 2 : 0;
    this.#orientation.rotation.set(0, this.#baseYaw, landscapeTurn);
    this.#presentation.rotation.set(MathUtils.degToRad(pitch), MathUtils.degToRad(yaw), 0);
    this.#fitToViewport(pixelSize.width / pixelSize.height);

    return renderPicture(renderer, this.#scene, this.#camera, pixelSize);
  }

  #showOnScreen(
    { isLandscape }: DeviceModelRequest,
    { texture, isWide }: Partial<ScreenTexture> = {},
  ): void {
    // With a texture the material is another program.
    if ((this.#screen.map === null) !== (texture === undefined)) this.#screen.needsUpdate = true;
    this.#screen.map = texture ?? null;
    if (!texture) return;
    texture.center.set(0.5, 0.5);
    // A wide picture stands upright on a device that lies on its side.
    texture.rotation = isLandscape && isWide ? Math.PI / 2 : 0;
  }

  #paintBody({ material, bodyColor }: DeviceModelRequest): void {
    const finish = DeviceBodyMaterial.resolvedFinish(material);
    for (const part of this.#body) part.mesh.material = part[finish];
    this.#tint.setRGB(bodyColor.red, bodyColor.green, bodyColor.blue, SRGBColorSpace);
  }

  #light(lighting: DeviceLighting): void {
    this.#ambient.intensity = DeviceLighting.resolvedAmbientIntensity(lighting) * LIGHT_UNIT;
    this.#key.intensity = DeviceLighting.resolvedKeyIntensity(lighting) * LIGHT_UNIT;
    this.#rim.intensity = DeviceLighting.resolvedRimIntensity(lighting) * LIGHT_UNIT;
  }

  /** Scales and moves the posed model so that its box fills the picture but for a margin. */
  #fitToViewport(aspect: number): void {
    this.#camera.aspect = aspect;
    this.#camera.updateProjectionMatrix();
    this.#presentation.scale.setScalar(1);
    this.#presentation.position.set(0, 0, 0);

    const halfAngle = MathUtils.degToRad(FIELD_OF_VIEW / 2);
    const available = VIEWPORT_INSET * 2 * this.#camera.position.z * Math.tan(halfAngle);
    const posed = worldBounds(this.#presentation);
    if (posed.width <= 0.001 || posed.height <= 0.001) return;
    const factor = Math.min((available * aspect) / posed.width, available / posed.height);
    // A device that nearly fits keeps its size, so that small turns don't make it breathe.
    const fitted =
      Number.isFinite(factor) && factor > 0 && Math.abs(factor - 1) > 0.01 ? factor : 1;
    const scale = Math.min(fitted, scaleInView(this.#presentation, posed.center, this.#camera));
    this.#presentation.scale.setScalar(scale);
    this.#presentation.position.set(-posed.center.x * scale, -posed.center.y * scale, 0);
  }
}
