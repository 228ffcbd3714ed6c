import { describe, expect, it } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import type { Size } from "../core/geometry.ts";
import { CanvasShapeModelDevice } from "../deviceFrames/CanvasShapeModelDevice.ts";
import type { DeviceCategory } from "../deviceFrames/DeviceCategory.ts";
import { DeviceFrameCatalog } from "../deviceFrames/DeviceFrameCatalog.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import type { ProjectData } from "../document/ProjectData.ts";
import { LocaleService } from "../localization/LocaleService.ts";
import { NEW_ROW_DEFAULTS } from "./NewRowDefaults.ts";
import { RowEditing } from "./RowEditing.ts";

const device = (fields = {}) => makeShape({ type: "device", width: 300, height: 600, ...fields });
const rowIds = (data: ProjectData) => data.rows.map((row) => row.id);

describe("a new row", () => {
  it("has a device in the middle of each screenshot and the name of its size", () => {
    const row = RowEditing.makeDefault(NEW_ROW_DEFAULTS);
    expect(row).toMatchObject({
      label: 'iPhone 6.5" Display Portrait',
      isLabelManuallySet: false,
      templateWidth: 1242,
      templateHeight: 2688,
    });
    const centers = row.shapes.map((shape) => Math.round(shape.x + shape.width / 2));
    expect(centers).toEqual([621, 1863, 3105]);
  });

  it("takes the options before the defaults", () => {
    const row = RowEditing.makeDefault({ templateCount: 2 }, { label: "Mine", width: 10 });
    expect(row).toMatchObject({
      label: "Mine",
      isLabelManuallySet: true,
      templateWidth: 10,
      templateHeight: 2688,
      shapes: [],
    });
  });

  it("goes to the end or beside another", () => {
    const data = makeDocument([makeRow({ id: "a" }), makeRow({ id: "b" })]);
    const order = (beside?: { rowId: string; after: boolean }) => {
      const inserted = RowEditing.insertRow(data, NEW_ROW_DEFAULTS, beside);
      return inserted && rowIds(inserted.data).indexOf(inserted.rowId);
    };
    expect(order()).toBe(2);
    expect(order({ rowId: "b", after: false })).toBe(1);
    expect(order({ rowId: "a", after: true })).toBe(1);
    expect(order({ rowId: "gone", after: true })).toBeUndefined();
  });
});

describe("deleting and resetting", () => {
  const entry = { offsetX: 1 };
  const state = makeLocaleState(["en", "de"], { de: { a: entry, b: entry } });
  const shapes = [makeShape({ id: "a" })];
  const row = makeRow({
    id: "a",
    templateCount: 5,
    label: "Mine",
    isLabelManuallySet: true,
    excludeFromAppStoreConnect: true,
    shapes,
  });
  const data = makeDocument([row, makeRow({ id: "b", shapes: [makeShape({ id: "b" })] })], state);

  it("drops a row with what languages stored for its shapes", () => {
    const edited = RowEditing.deleteRow(data, "a");
    expect(rowIds(edited)).toEqual(["b"]);
    expect(edited.localeState?.overrides).toEqual({ de: { b: entry } });
    expect(RowEditing.deleteRow(edited, "b")).toBe(edited);
  });

  it("builds a row anew but for its size, its own name and its exclusion", () => {
    const edited = RowEditing.resetRow(data, "a", NEW_ROW_DEFAULTS);
    expect(edited.rows[0]).toMatchObject({
      id: "a",
      label: "Mine",
      templateWidth: 1000,
      excludeFromAppStoreConnect: true,
    });
    expect(edited.rows[0]?.templates).toHaveLength(3);
    expect(RowEditing.resetRow(data, "b", NEW_ROW_DEFAULTS).rows[1]).toMatchObject({
      label: "1000×2000",
      isLabelManuallySet: false,
    });
    expect(edited.localeState?.overrides).toEqual({ de: { b: entry } });
  });
});

it("duplicates a row with its shapes right after it", () => {
  const row = makeRow({ id: "a", shapes: [device({ id: "d", screenshotFileName: "d.png" })] });
  const state = makeLocaleState(["en", "de"], { de: { d: { offsetX: 1 } } });
  const data = makeDocument([row, makeRow({ id: "b" })], state);
  const plan = RowEditing.planRowDuplicate(data, "a")!;
  const copyId = plan.shapes.entries[0]!.id;
  const edited = RowEditing.duplicateRow(data, plan);

  expect(rowIds(edited)).toEqual(["a", plan.id, "b"]);
  const copy = edited.rows[1]!;
  expect(copy).toMatchObject({ label: "Row copy", isLabelManuallySet: true });
  expect(copy.shapes).toMatchObject([{ id: copyId, screenshotFileName: `${copyId}.png` }]);
  expect(edited.localeState?.overrides["de"]?.[copyId]).toEqual({ offsetX: 1 });
  const templateIds = [...row.templates, ...copy.templates].map((template) => template.id);
  expect(new Set(templateIds).size).toBe(6);
});

it.each([
  ["  Mine \n", "Mine", true],
  ["   ", "1000×2000", false],
  ["😀".repeat(60), "😀".repeat(50), true],
])("names a row %j", (text, label, isLabelManuallySet) => {
  const edited = RowEditing.setLabel(makeDocument([makeRow()]), "row", text);
  expect(edited.rows[0]).toMatchObject({ label, isLabelManuallySet });
});

it("moves a row past its neighbour", () => {
  const data = makeDocument(["a", "b", "c"].map((id) => makeRow({ id })));
  expect(rowIds(RowEditing.moveRow(data, "b", true))).toEqual(["b", "a", "c"]);
  expect(rowIds(RowEditing.moveRow(data, "b", false))).toEqual(["a", "c", "b"]);
  expect(RowEditing.moveRow(data, "a", true)).toBe(data);
  expect(RowEditing.moveRow(data, "c", false)).toBe(data);
});

describe("resizing a row", () => {
  it("stretches shapes with their screenshot, but neither devices nor what is round", () => {
    const shapes = [
      makeShape({ x: 1100, y: 400, width: 200, height: 100 }),
      device({ x: 1300, y: 600, width: 400, height: 800 }),
      makeShape({ type: "star", x: 1400, y: 100, width: 200, height: 200.125 }),
      makeShape({ type: "circle", x: 1000, y: 1000, width: 1000, height: 200 }),
    ];
    const edited = RowEditing.resize(makeDocument([makeRow({ shapes })]), "row", 4000, 2000);
    expect(edited.rows[0]?.shapes).toMatchObject([
      { x: 4400, y: 400, width: 800, height: 100 },
      { x: 5800, y: 600, width: 400, height: 800 },
      { x: 5600, y: -200.1875, width: 800, height: 800.5 },
      { x: 4000, y: 1000, width: 4000, height: 200 },
    ]);
    expect(edited.rows[0]?.label).toBe("4000×2000");
  });

  const phone = { width: 300, height: 600 };
  const onItsSide = { ...phone, rotation: 90 };
  const laptop = { width: 900, height: 600 };
  it.each([
    { of: "phones", devices: [phone, { ...phone, rotation: 50 }], factor: 0.9 },
    { of: "a phone on its side", devices: [onItsSide], factor: 1.6 },
    { of: "two phones of which one lies", devices: [onItsSide, phone], factor: 0.9 },
    {
      of: "a phone beside a small laptop",
      devices: [{ width: 450, height: 300 }, phone],
      factor: 0.9,
    },
    {
      of: "a laptop beside a small phone",
      devices: [{ width: 100, height: 200 }, laptop],
      factor: 1.6,
    },
    { of: "a tablet that is almost square", devices: [{ width: 660, height: 600 }], factor: 1.584 },
    { of: "a device without a size", devices: [{ width: 0, height: 0 }], factor: 0.9 },
  ])("gives the devices one factor, and takes it back: $of", ({ devices, factor }) => {
    const shapes = devices.map((fields) => device({ x: 300, y: 800, ...fields }));
    const resized = RowEditing.resize(makeDocument([makeRow({ shapes })]), "row", 2000, 1800);
    const sides = (shape: Size) => [shape.width, shape.height].map((side) => side.toFixed(6));
    expect(resized.rows[0]?.shapes.map(sides)).toEqual(
      shapes.map(({ width, height }) => sides({ width: width * factor, height: height * factor })),
    );
    const back = RowEditing.resize(resized, "row", 1000, 2000);
    expect(back.rows[0]?.shapes.map(sides)).toEqual(shapes.map(sides));
  });

  it("makes a set for tablets in any order, and phones again", () => {
    const sized = (data: ProjectData) => RowEditing.resize(data, "row", 1500, 2100);
    const changed = (data: ProjectData, category: DeviceCategory) =>
      RowEditing.changeAllDevices(data, "row", (shape) =>
        CanvasShapeModelDevice.selectingAbstractDevice(shape, category),
      );
    const boxes = ({ rows }: ProjectData) =>
      rows[0]!.shapes.map(({ x, y, width, height }) => [x, y, width, height].map(Math.round));
    const shapes = [device({ x: 350, y: 300, height: 1600 }), device({ x: 1200, y: 900 })];
    const phones = changed(makeDocument([makeRow({ shapes })]), "iphone");

    const tablets = changed(sized(phones), "ipadPro13");
    expect(tablets.rows[0]!.shapes.map(({ height }) => height)).toEqual([1680, 630]);
    expect(boxes(sized(changed(phones, "ipadPro13")))).toEqual(boxes(tablets));
    const back = changed(RowEditing.resize(tablets, "row", 1000, 2000), "iphone");
    expect(boxes(back)).toEqual(boxes(phones));
  });

  it("keeps the length of phones that were laid on their side before their screenshots", () => {
    const landscape = DeviceFrameCatalog.frame("iphone17-black-landscape")!;
    const shapes = [device({ x: 150, y: 300, width: 700, height: 1400 })];
    const lying = RowEditing.changeAllDevices(makeDocument([makeRow({ shapes })]), "row", (shape) =>
      CanvasShapeModelDevice.selectingRealFrame(shape, landscape),
    );
    const edited = RowEditing.resize(lying, "row", 2100, 1000);
    expect(edited.rows[0]!.shapes).toMatchObject([{ x: 315, width: 1470 }]);
  });

  it("keeps the length of lying phones that became tablets before their screenshots did", () => {
    const shapes = [device({ x: 450, y: 60, width: 1900, height: 920 })];
    const row = makeRow({ templateWidth: 2796, templateHeight: 1290, shapes });
    const tablet = DeviceFrameCatalog.frame("ipadpro13-silver-landscape")!;
    const tablets = RowEditing.changeAllDevices(makeDocument([row]), "row", (shape) =>
      CanvasShapeModelDevice.selectingRealFrame(shape, tablet),
    );
    const [resized] = RowEditing.resize(tablets, "row", 2752, 2064).rows[0]!.shapes;
    expect(Math.round(resized!.width)).toBe(1870);
  });

  it("takes back the size of a lying phone that runs across two screenshots", () => {
    const shapes = [device({ x: 450, y: -200, width: 3900, height: 1890 })];
    const row = makeRow({ templateWidth: 2796, templateHeight: 1290, shapes });
    const resized = RowEditing.resize(makeDocument([row]), "row", 2752, 2064);
    const [shape] = RowEditing.resize(resized, "row", 2796, 1290).rows[0]!.shapes;
    expect(shape!.width).toBeCloseTo(3900);
  });

  it("lets what a language only resizes follow the base", () => {
    const sizes = { offsetWidth: 30, offsetHeight: 60 };
    const state = makeLocaleState(["en", "de"], { de: { phone: sizes } });
    const data = makeDocument([makeRow({ shapes: [device({ id: "phone" })] })], state);
    const resized = RowEditing.resize(data, "row", 2000, 1000);
    const changed = RowEditing.changeAllDevices(resized, "row", (shape) =>
      CanvasShapeModelDevice.selectingAbstractDevice(shape, "ipadPro13"),
    );
    for (const { localeState } of [resized, changed]) {
      expect(Object.keys(localeState!.overrides["de"]!["phone"]!)).toEqual(Object.keys(sizes));
    }
  });

  it("leaves the middle of what a language moves and resizes where it is in its screenshot", () => {
    const offsets = { offsetX: 10, offsetY: 20, offsetWidth: 30, offsetHeight: 40 };
    const autoFit = { offsetY: -4, addedHeight: 8, fontSize: 50 };
    const shapes = [
      makeShape({ id: "text", type: "text" }),
      device({ id: "device", width: 400, height: 800 }),
    ];
    const state = makeLocaleState(["en", "de"], {
      de: { text: { ...offsets, fontSize: 50, autoFit }, device: offsets },
    });
    const data = makeDocument([makeRow({ shapes })], state);
    const edited = RowEditing.resize(data, "row", 2000, 250);
    expect(edited.localeState?.overrides["de"]).toEqual({
      text: {
        offsetX: 20,
        offsetY: 2.5,
        offsetWidth: 60,
        offsetHeight: 5,
        fontSize: 50,
        autoFit: { offsetY: -0.5, addedHeight: 1, fontSize: 50 },
      },
      device: { offsetX: 48.125, offsetY: 2.5, offsetWidth: 3.75, offsetHeight: 5 },
    });
  });

  it("leaves a device in the screenshot where a language put it", () => {
    const shapes = [device({ id: "phone", x: 100 })];
    const state = makeLocaleState(["en", "de"], { de: { phone: { offsetX: 2000 } } });
    const edited = RowEditing.resize(makeDocument([makeRow({ shapes })], state), "row", 500, 1000);
    const [phone] = edited.rows[0]!.shapes;
    expect(LocaleService.resolveShape(phone!, "de", edited.localeState!).x).toBe(1050);
  });
});

describe("the row's devices", () => {
  const locked = device({ id: "locked", isLocked: true, screenshotFileName: "locked.png" });
  const free = device({ id: "free", x: 1000, screenshotFileName: "free.png" });
  const own = { overrideImageFileName: "de.png" };
  const state = makeLocaleState(["en", "de"], {
    de: { locked: own, free: { ...own, offsetX: 1 } },
  });
  const data = makeDocument([makeRow({ shapes: [locked, free] })], state);

  it("are centred and emptied but for the locked ones", () => {
    const centered = RowEditing.centerAllDevices(data, "row", "both");
    expect(centered.rows[0]?.shapes).toMatchObject([locked, { x: 1350, y: 700 }]);

    const emptied = RowEditing.clearAllDeviceImages(data, "row");
    expect(emptied.rows[0]?.shapes).toEqual([locked, { ...free, screenshotFileName: undefined }]);
    expect(emptied.localeState?.overrides["de"]).toEqual({ locked: own, free: { offsetX: 1 } });
  });

  it("follow a new default colour when they hold the old one", () => {
    const red = CodableColor.make(1, 0, 0);
    const black = device({ id: "black", deviceBodyColorData: CodableColor.black, isLocked: true });
    const white = device({ id: "white", deviceBodyColorData: CodableColor.white });
    const before = makeDocument([makeRow({ shapes: [black, white] })]);
    const edited = RowEditing.setDefaultDeviceBodyColor(before, "row", red);
    expect(edited.rows[0]?.defaultDeviceBodyColorData).toEqual(red);
    expect(edited.rows[0]?.shapes).toEqual([{ ...black, deviceBodyColorData: undefined }, white]);
  });
});

it("hides and shows shapes by their type", () => {
  const data = makeDocument([makeRow()]);
  const hidden = RowEditing.toggleShowDevices(data, "row");
  expect(RowEditing.showsDevices(hidden.rows[0]!)).toBe(false);
  expect(RowEditing.toggleShowDevices(hidden, "row")).toEqual(data);
  const none = RowEditing.setAllShapeTypesVisibility(data, "row", false);
  expect(none.rows[0]).toMatchObject({ showBorders: false, hiddenShapeTypes: { length: 7 } });
  expect(RowEditing.setAllShapeTypesVisibility(none, "row", true)).toEqual(data);
});
