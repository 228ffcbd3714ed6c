/*
 * Times one 3D device drawn three ways: by three.js alone, through the model snapshots in a fresh
 * pose, and through them again in that same pose. Every result is painted onto one shared 2D
 * canvas and read back, so the three figures include the same last step. Each round's number is
 * also its yaw in degrees, and the medians leave round 0 out.
 */
import {
  AmbientLight,
  Box3,
  DirectionalLight,
  PerspectiveCamera,
  Scene,
  Sphere,
  WebGLRenderer,
} from "three";
import { GLTFLoader } from "three/addons/loaders/GLTFLoader.js";
import { DeviceFrame } from "#domain/deviceFrames/DeviceFrame.ts";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { modelRequestFor } from "#render/devices/modelRequestFor.ts";
import { createModelSnapshots } from "#render/devices3d/createModelSnapshots.ts";
import { deviceModelUrl } from "#shared/resourceUrls.ts";
import { makeShape } from "#test/documents.ts";
import { median, timed } from "../support/times.ts";

/** How long the drawings take, in milliseconds. */
export interface Devices3dTimes {
  readonly plain: number;
  readonly posed: number;
  readonly again: number;
}

const ROUNDS = 9;
const WIDTH = 900;
/**
 * The first frame with a 3D model; plainRenderer relies on that when it reads the model's resource
 * name.
 */
const FRAME = DeviceFrameCatalog.allFrames.find(({ modelSpec }) => modelSpec)!;
const BASE = DeviceFrame.baseDimensions(FRAME);
const HEIGHT = Math.round((WIDTH * BASE.height) / BASE.width);

/** A phone as large as on a screenshot, in another pose each round. */
export async function measure(): Promise<Devices3dTimes> {
  const target = new OffscreenCanvas(WIDTH, HEIGHT).getContext("2d", { willReadFrequently: true })!;
  const show = (picture: CanvasImageSource): void => {
    target.clearRect(0, 0, WIDTH, HEIGHT);
    target.drawImage(picture, 0, 0, WIDTH, HEIGHT);
    // Reading a single pixel makes the browser carry out the drawing, which could otherwise fall
    // outside the measured time.
    target.getImageData(0, 0, 1, 1);
  };
  const renderPlainly = await plainRenderer();
  const models = createModelSnapshots(() => undefined);
  const drawDevice = async (yaw: number): Promise<void> => {
    const request = modelRequestFor(phone(yaw), { scale: 1, isExport: true })!;
    // The snapshot has to be loaded before it is asked for, as the next line takes for granted
    // that there is one.
    await models.load([request]);
    show(models.get(request)!);
  };

  const times = { plain: [] as number[], posed: [] as number[], again: [] as number[] };
  // Counting to ROUNDS inclusive makes ten rounds, of which nine are kept.
  for (let round = 0; round <= ROUNDS; round++) {
    const plain = await timed(async () => show(renderPlainly(round)));
    const posed = await timed(() => drawDevice(round));
    const again = await timed(() => drawDevice(round));
    // The first round loads the model and compiles its materials.
    if (round === 0) continue;
    times.plain.push(plain);
    times.posed.push(posed);
    times.again.push(again);
  }
  return { plain: median(times.plain), posed: median(times.posed), again: median(times.again) };
}

function phone(yaw: number): CanvasShapeModel {
  return makeShape({
    type: "device",
    deviceFrameId: FRAME.id,
    width: WIDTH,
    height: HEIGHT,
    devicePitch: -12,
    deviceYaw: yaw,
  });
}

/** The same model as the 3D library draws it by itself, one pixel for each that is shown. */
async function plainRenderer(): Promise<(yaw: number) => HTMLCanvasElement> {
  const { scene: model } = await new GLTFLoader().loadAsync(
    deviceModelUrl(FRAME.modelSpec!.resourceName),
  );
  const renderer = new WebGLRenderer({ alpha: true, antialias: true });
  renderer.setSize(WIDTH, HEIGHT, false);
  const scene = new Scene().add(model, new AmbientLight(), new DirectionalLight());
  const { center, radius } = new Box3().setFromObject(model).getBoundingSphere(new Sphere());
  const camera = new PerspectiveCamera(22, WIDTH / HEIGHT, radius / 10, radius * 20);
  // `copy` returns the camera's own position, so this moves the camera itself. At 5.4 radii, a 22°
  // view just holds the sphere's height, which needs 1 / sin 11° ≈ 5.24.
  camera.position.copy(center).z += radius * 5.4;
  return (yaw) => {
    // The library takes radians: -0.2 is about -11.5°, close to the pitch of -12 that phone asks
    // for.
    model.rotation.set(-0.2, (yaw * Math.PI) / 180, 0);
    renderer.render(scene, camera);
    // The same canvas each time, whose content may be gone once the browser has composited it, so
    // callers must copy it without waiting in between.
    return renderer.domElement;
  };
}
