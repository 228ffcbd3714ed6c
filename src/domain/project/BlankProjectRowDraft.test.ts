import { expect, test } from "vitest";
import { DeviceFrameCatalog } from "../deviceFrames/DeviceFrameCatalog.ts";
import { BlankProjectRowDraft } from "./BlankProjectRowDraft.ts";

const iphone = BlankProjectRowDraft.make("iphone");
const duoLandscape = DeviceFrameCatalog.dedicatedFrameForSizePreset("2853x2007")!;

/** "category frame" of the draft, the frame by its model's name. */
function deviceOf({ deviceCategory, deviceFrameId }: BlankProjectRowDraft): string {
  const frame = DeviceFrameCatalog.frame(deviceFrameId);
  return `${deviceCategory} ${frame?.modelName}${frame?.isLandscape ? " landscape" : ""}`;
}

test.each([
  ["another size of the same kind keeps the device", iphone, "1242x2688", "iphone iPhone 17"],
  ["an iPad size brings an iPad", iphone, "2064x2752", 'ipadPro13 iPad Pro 13"'],
  [
    "a turned size of another kind still brings it upright",
    iphone,
    "2752x2064",
    'ipadPro13 iPad Pro 13"',
  ],
  [
    "a size that one model claims brings that model",
    iphone,
    "2853x2007",
    "iphone iPhone Duo landscape",
  ],
  [
    "a model that fits its own size only leaves with it",
    BlankProjectRowDraft.withFrame(iphone, duoLandscape),
    "1206x2622",
    "iphone iPhone 17",
  ],
  [
    "a Mac size brings a Mac, which has no upright frame",
    iphone,
    "1280x800",
    'macbook MacBook Air 13" landscape',
  ],
  ["a size without a kind of device changes none", iphone, "422x514", "iphone iPhone 17"],
  [
    "a generic device stays generic",
    BlankProjectRowDraft.withCategory(iphone, "iphone"),
    "1242x2688",
    "iphone undefined",
  ],
])("choosing a size: %s", (_, draft, sizePreset, device) => {
  const resized = BlankProjectRowDraft.withSizePreset(draft, sizePreset);
  expect(resized.sizePreset).toBe(sizePreset);
  expect(deviceOf(resized)).toBe(device);
});

test("a device brings its own size, turned with it; without a device the size stays", () => {
  const duo = BlankProjectRowDraft.withFrame(iphone, duoLandscape);
  expect(duo.sizePreset).toBe("2853x2007");
  const none = BlankProjectRowDraft.withNoDevice(duo);
  expect([none.sizePreset, deviceOf(none)]).toEqual(["2853x2007", "undefined undefined"]);
  expect(BlankProjectRowDraft.withCategory(none, "android").sizePreset).toBe("1080x1920");
});

test("rows are named after their device, and never get one that the draft lacks", () => {
  const bare = BlankProjectRowDraft.withNoDevice(iphone);
  const [first, ...others] = BlankProjectRowDraft.rows([
    bare,
    bare,
    ...BlankProjectRowDraft.initial(2),
  ]);
  expect(first).toMatchObject({ label: 'iPhone 6.3" Display Portrait', isLabelManuallySet: false });
  expect(first!.shapes).toEqual([]);
  expect(first!.defaultDeviceCategory).toBeUndefined();
  expect(
    others.map(({ label, isLabelManuallySet, shapes, templates }) => [
      label,
      isLabelManuallySet,
      shapes.length,
      templates.length,
    ]),
  ).toEqual([
    ["Row 2", true, 0, 3],
    ["iPhone 17", true, 2, 2],
    ['iPad Pro 13"', true, 2, 2],
    ["Android Phone", true, 2, 2],
  ]);
});
