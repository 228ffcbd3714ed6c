import { expect, test } from "vitest";
import { makeShape } from "#test/documents.ts";
import { DeviceCategory } from "./DeviceCategory.ts";
import { CanvasShapeModelDevice } from "./CanvasShapeModelDevice.ts";
import { DeviceFrameCatalog } from "./DeviceFrameCatalog.ts";

const FLAT = "iphone17-black-portrait";
const MODEL = "iphone16model-default-portrait";
const device = makeShape({ type: "device", y: 100, width: 200, height: 400 });
const frame = (id: string) => DeviceFrameCatalog.frame(id)!;

test("a device keeps its long side and its middle when its frame changes", () => {
  const landscape = CanvasShapeModelDevice.selectingRealFrame(
    device,
    frame("iphone17-black-landscape"),
  );
  expect(landscape).toMatchObject({ x: -100, width: 400, deviceCategory: "iphone" });
  expect([landscape.y, landscape.height].map((n) => n.toFixed(3))).toEqual(["202.174", "195.652"]);
  const generic = CanvasShapeModelDevice.selectingAbstractDevice(landscape, "iphone");
  expect([generic.width.toFixed(3), generic.height]).toEqual(["192.308", 400]);
  expect(generic.deviceFrameId).toBeUndefined();
});

test("an invisible device takes round corners and its screenshot's proportions", () => {
  const image = { width: 1000, height: 500 };
  const { selectingAbstractDevice } = CanvasShapeModelDevice;
  expect(selectingAbstractDevice(device, "invisible", image)).toMatchObject({
    borderRadius: 40,
    x: -300,
    width: 800,
    height: 400,
  });
  const rounded = selectingAbstractDevice({ ...device, borderRadius: 12 }, "invisible");
  expect(rounded).toMatchObject({ borderRadius: 12, width: 200 });
  expect(CanvasShapeModelDevice.adaptedToImageAspectRatio(device, { ...image, height: 0 })).toBe(
    device,
  );
});

const lying = { ...device, width: 400, height: 200 };
test.each([
  {
    of: "a screenshot that lies",
    before: device,
    image: { width: 16, height: 8 },
    box: [400, 200],
  },
  { of: "one that stands", before: lying, image: { width: 8, height: 16 }, box: [192, 400] },
  { of: "an empty phone that lies", before: lying, box: [400, 192] },
  { of: "a laptop", before: { ...lying, deviceCategory: "macbook" as const }, box: [192, 400] },
])("a generic Android phone comes in place of $of", ({ before, image, box }) => {
  const phone = CanvasShapeModelDevice.selectingAbstractDevice(before, "android", image);
  expect([phone.width, phone.height].map(Math.round)).toEqual(box);
});

test("only 3D frames keep a pose, and draw it", () => {
  const posed = makeShape({ type: "device", deviceFrameId: MODEL, devicePitch: 10 });
  expect(CanvasShapeModelDevice.resolvedDevicePitch(posed)).toBe(10);
  expect(CanvasShapeModelDevice.resolvedDeviceYaw(posed)).toBe(-14);
  expect(CanvasShapeModelDevice.resolvedDevicePitch({ ...posed, deviceFrameId: FLAT })).toBe(0);
  const other = frame("iphone17promaxmodel-default-portrait");
  expect(CanvasShapeModelDevice.selectingRealFrame(posed, other).devicePitch).toBe(10);
  const flat = CanvasShapeModelDevice.selectingRealFrame(posed, frame(FLAT));
  expect(CanvasShapeModelDevice.hasDevice3DAppearanceOverride(posed)).toBe(true);
  expect(CanvasShapeModelDevice.hasDevice3DAppearanceOverride(flat)).toBe(false);
});

test.each([
  [{ deviceFrameId: MODEL }, 145],
  [{ deviceCategory: "pixel9" }, 169],
  [{ deviceCategory: "iphone" }, 0],
] as const)("a device with %o has a body of grey %d", (fields, byte) => {
  const color = CanvasShapeModelDevice.resolvedDeviceBodyColor({ ...device, ...fields });
  expect(color.red * 255).toBeCloseTo(byte);
});

test("an unknown frame id draws the generic device but doesn't flex", () => {
  const unknown = { ...device, deviceCategory: "android", deviceFrameId: "nokia" } as const;
  expect(CanvasShapeModelDevice.flexesToImageAspect(unknown)).toBe(false);
  expect(CanvasShapeModelDevice.supportsBodyColor(unknown)).toBe(true);
  expect(CanvasShapeModelDevice.resolvedBaseDimensions(unknown)).toEqual({
    width: 226,
    height: 470,
  });
  expect(CanvasShapeModelDevice.flexesToImageAspect({ ...unknown, deviceFrameId: undefined })).toBe(
    true,
  );
});

test("side buttons widen the box of the two phones that have them", () => {
  const wider = DeviceCategory.allCases.filter(
    (kind) => DeviceCategory.baseDimensions(kind).width > DeviceCategory.bodyDimensions(kind).width,
  );
  expect(wider).toEqual(["iphone", "android"]);
});
