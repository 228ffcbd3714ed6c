import { expect, test } from "vitest";
import { NEW_ROW_DEFAULTS } from "../canvas/NewRowDefaults.ts";
import { blankProject } from "./blankProject.ts";
import { MCPArguments } from "./MCPArguments.ts";

const noDevice = { size: { width: 1080, height: 1920 }, templateCount: 2 };

function rowOf(args: Readonly<Record<string, unknown>>, defaults = NEW_ROW_DEFAULTS) {
  const [row] = blankProject([new MCPArguments(args)], defaults).rows;
  return {
    size: `${row?.templateWidth}x${row?.templateHeight}`,
    screenshots: row?.templates.length,
    devices: row?.shapes.length,
    category: row?.defaultDeviceCategory,
    label: row?.label,
  };
}

test.each([
  [{}, { size: "1206x2622", screenshots: 3, devices: 3, category: "iphone", label: "iPhone 17" }],
  [
    { size: "1242x2688", template_count: 5 },
    { size: "1242x2688", screenshots: 5, devices: 5 },
  ],
  [
    { device_category: "macbook", label: " Desk " },
    { category: "macbook", label: "Desk" },
  ],
  // Not a watch, though that has no other category.
  [{ device_category: "invisible" }, { category: "invisible", label: "Invisible" }],
  [{ device_frame_id: "iphoneduo-nightsky-landscape" }, { size: "2853x2007" }],
  [{ size: "1920x1080" }, { category: "android", size: "1920x1080" }],
  // The size chooses a device only where the agent doesn't.
  [
    { size: "1080x1920", device_category: "pixel9" },
    { category: "pixel9", size: "1080x1920" },
  ],
  [
    { size: "1080x1920", device_frame_id: "iphone17-black-portrait" },
    { size: "1080x1920", label: "iPhone 17" },
  ],
])("a row of %o", (args, expected) => {
  expect(rowOf(args)).toMatchObject(expected);
});

test.each([
  [{}, { size: "1080x1920", screenshots: 2, devices: 0, category: undefined }],
  [{ size: "700x900" }, { size: "700x900", devices: 0, label: "700×900" }],
  [{ size: "1242x2688" }, { devices: 2, category: "iphone" }],
  [{ label: "  " }, { label: rowOf({}, noDevice).label }],
])("a row of %o, for a user who wants no devices", (args, expected) => {
  expect(rowOf(args, noDevice)).toMatchObject(expected);
});

test("without rows the settings lay out one", () => {
  expect(blankProject([], noDevice).rows).toMatchObject([
    { templateWidth: 1080, templates: { length: 2 }, shapes: [] },
  ]);
});

test.each([
  [{ template_count: 0 }, "'template_count': expected 1 to 10, got 0"],
  [{ size: "8193x100" }, "'size': sides can be at most 8192 pixels, got 8193x100"],
  [{ device_frame_id: "sundial" }, "'device_frame_id': unknown device frame sundial"],
])("%o is refused", (args, message) => {
  expect(() => rowOf(args)).toThrow(message);
});

test("a project begins with no more rows than the window offers", () => {
  const rows = Array.from({ length: 9 }, () => new MCPArguments());
  expect(() => blankProject(rows, noDevice)).toThrow("'rows': expected at most 8 rows, got 9");
});
