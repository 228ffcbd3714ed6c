import { expect, test } from "vitest";
import { newId } from "#domain/core/newId.ts";
import { makeDocument, makeRow } from "#test/documents.ts";
import { edit, makeEditContext } from "#test/mcp/editContext.ts";

const ROW = newId();
const document = makeDocument([makeRow({ id: ROW, defaultDeviceCategory: "ipadPro11" })]);

const add = (args: Readonly<Record<string, unknown>>, context = makeEditContext()) => {
  const { data, result } = edit(document, "add_shape", { row_id: ROW, ...args }, context);
  const shape = data.rows[0]!.shapes.at(-1)!;
  expect(result).toEqual({ kind: "shape", id: shape.id });
  return shape;
};

const center = ({ x, y, width, height }: ReturnType<typeof add>) => [x + width / 2, y + height / 2];

test.each([
  [{ type: "rectangle", width: 900, height: 20 }, [500, 1000]],
  [{ type: "text", template_index: 9 }, [2500, 1000]],
  [{ type: "svg", svg_preset: "shape 1", template_index: -1 }, [500, 1000]],
  [{ type: "device", template_index: 1 }, [1500, 1000]],
  [{ type: "device", device_frame_id: "iphone17pro-silver-landscape" }, [500, 1000]],
])("%j is put into the middle of its screenshot", (args, expected) => {
  expect(center(add(args)).map(Math.round)).toEqual(expected);
});

test.each([
  [{}, { deviceCategory: "ipadPro11" }],
  [{ device_category: "android" }, { deviceCategory: "android" }],
  [{ device_category: "android", rotation: -90 }, { rotation: 270 }],
])("a device given %j", (args, expected) => {
  expect(add({ type: "device", ...args })).toMatchObject(expected);
});

test.each([
  [{}, false],
  [{ color: "#FF0000" }, true],
])("artwork given %j is painted in one colour: %s", (args, expected) => {
  const { svgUseColor } = add({ type: "svg", svg_preset: "Shape 1", ...args });
  expect(svgUseColor).toBe(expected);
});

test("a text is styled in the same call, and its spans inherit that style", () => {
  const shape = add({
    type: "text",
    x: 10,
    height: 300,
    font_size: 90,
    color: "#ff0000",
    text_runs: [{ text: "Plan " }, { text: "trips", color: "#00FF00" }],
  });
  expect(shape).toMatchObject({ x: 10, height: 300, fontSize: 90, text: "Plan trips" });
  expect(shape.richText).toBeDefined();
});

test("a picture of a device's screenshot comes in that device, any other as a smaller picture", () => {
  const images = new Map([
    ["/phone.png", { width: 1206, height: 2622 }],
    ["/wide.png", { width: 4000, height: 1000 }],
  ]);
  const context = makeEditContext({ images });
  const device = add({ type: "image", image_path: "/phone.png" }, context);
  const image = add({ type: "image", image_path: "/wide.png", opacity: 0.5 }, context);
  expect(device).toMatchObject({ type: "device", screenshotFileName: context.staged[0]!.fileName });
  expect(image).toMatchObject({ type: "image", width: 800, height: 200, opacity: 0.5 });
  expect(context.staged).toEqual([
    { fileName: expect.stringContaining(device.id) as string, path: "/phone.png" },
    { fileName: image.imageFileName, path: "/wide.png" },
  ]);
});

test.each([
  [{}, "Missing required argument: type"],
  [{ type: "svg" }, "Missing required argument: svg_preset"],
  [{ type: "svg", svg_preset: "Moon" }, "unknown preset Moon; available: Shape 1"],
  [{ type: "image" }, "Missing required argument: image_path"],
  [{ type: "rectangle", text_runs: [{ text: "a" }] }, "'shape_id': not a text shape"],
  [{ type: "text", text: "a", text_runs: [{ text: "a" }] }, "pass either text or text_runs"],
  [{ type: "text", font_name: "inter" }, "'font_name': font inter is not available — it would"],
  [{ type: "circle", color: "red" }, "'color': expected #RRGGBB or #RRGGBBAA, got red"],
  [{ type: "device", device_frame_id: "x" }, "'device_frame_id': unknown device frame x"],
])("%j is refused", (args, message) => {
  expect(() => add(args)).toThrow(message);
});
