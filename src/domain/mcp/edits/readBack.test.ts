/*
 * Sends each argument of the editing tools on its own and checks that the snapshot agents read
 * tells it afterwards. The argument names come from the tools' input schemas, while the table
 * supplies the values, so an argument that a schema gains fails here until the table has a value
 * for it or sets it aside. One document is shared by all cases, so edits must return new data and
 * leave it as it was. The last test goes the other way: it starts from the stored fields of a
 * shape and pins down which of them no case of update_shape touches.
 */
import { expect, test } from "vitest";
import { newId } from "#domain/core/newId.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { SHAPE as STORED_SHAPE } from "#domain/document/shapes/shapeFields.ts";
import { MCPSnapshot } from "#domain/mcp/MCPSnapshot.ts";
import { MCPToolCatalog } from "#domain/mcp/MCPToolCatalog.ts";
import { RichText } from "#domain/text/RichText.ts";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { edit, makeEditContext } from "#test/mcp/editContext.ts";

type Values = Readonly<Record<string, unknown>>;

const [ROW, SHAPE] = [newId(), newId()];
/**
 * The name doesn't start with "bg-", so a newly written picture can be told from this one, and the
 * image settings have a picture to belong to.
 */
const picture = { ...BackgroundImageConfig.make(), fileName: "old.png" };
const image = { backgroundStyle: "image", backgroundImageConfig: picture } as const;
const row = makeRow({ id: ROW, ...image });
/**
 * The edited shape is the second of two, so sending it to the back is a real change of its z_index
 * from 1 to 0. Its two differently styled spans give clear_text_formatting something to clear, and
 * "de" is there for the translation and layout tools.
 */
const document = makeDocument(
  [
    {
      ...row,
      templates: row.templates.map((template) => ({ ...template, ...image })),
      shapes: [
        makeShape(),
        makeShape({
          id: SHAPE,
          type: "text",
          text: "Go",
          richText: RichText.encode([{ text: "G", bold: true }, { text: "o" }]),
        }),
      ],
    },
  ],
  makeLocaleState(["en", "de"]),
);

/**
 * Translations have to be included, since what set_translation writes is read from them.
 */
const snapshotOf = (data: ProjectData) => {
  const context = { overflows: () => false, lacksLetters: () => false, includeTranslations: true };
  return MCPSnapshot.row(data.rows[0]!, 0, ProjectData.resolvedLocaleState(data), context);
};
const shapeOf = (data: ProjectData) => snapshotOf(data).shapes.find(({ id }) => id === SHAPE);

const gradient = {
  type: "radial",
  angle: 20,
  center_x: 0.1,
  center_y: 0.2,
  stops: [
    { color: "#112233", location: 0.3 },
    { color: "#445566", location: 0.9 },
  ],
};
/**
 * The first run gives no colour on purpose: toMatchObject accepts further fields on a run that is
 * read back, but the number of runs must agree.
 */
const runs = [{ text: "Now " }, { text: "here", color: "#00FF00", underline: true }];
const frame = "iphone17pro-silver-landscape";
/**
 * The file name is generated with each edit, so just its prefix can be expected. The cast lets the
 * matcher stand where a string is typed.
 */
const written = expect.stringMatching(/^bg-/) as string;

/** A value for each argument, and what the snapshot then tells where that isn't the same again. */
type Cases = Readonly<Record<string, readonly [value: unknown, told?: Values]>>;

/**
 * Shared by update_row and update_template, whose snapshots tell a background in the same form.
 */
const background: Cases = {
  background_color: ["#112233", { background: { style: "color", color: "#112233" } }],
  background_gradient: [gradient, { background: { style: "gradient", gradient } }],
  background_image_path: ["/sky.png", { background: { image_file: written } }],
  background_image_locale: ["de", { background: { image_overrides: { de: written } } }],
  background_fill_mode: ["tile", { background: { image_fill_mode: "tile" } }],
  background_image_opacity: [0.5, { background: { image_opacity: 0.5 } }],
};

/**
 * Shared by update_shape and set_locale_layout. A case with one element expects the same name and
 * value back, so x: [40] is read as { x: 40 }.
 */
const layout: Cases = {
  x: [40],
  y: [50],
  width: [300],
  height: [310],
  font_size: [30],
  font_name: ["Inter"],
  font_weight: [500],
  text_align: ["right"],
};

/** What agents set with each tool, and where they read it. Other arguments say what is edited, and how. */
const TOOLS: readonly {
  readonly tool:
    | "update_shape"
    | "update_row"
    | "update_template"
    | "set_translation"
    | "set_locale_layout";
  /**
   * Sent with every call to name what is edited; its keys are left out of the arguments under
   * test.
   */
  readonly target: Values;
  readonly read: (data: ProjectData) => unknown;
  readonly cases: Cases;
  /**
   * Arguments in the schema that get no case of their own. Without being named here, they would
   * fail for want of a value.
   */
  readonly others: readonly string[];
}[] = [
  {
    tool: "update_shape",
    target: { shape_id: SHAPE },
    read: shapeOf,
    others: [],
    cases: {
      ...layout,
      rotation: [45],
      opacity: [0.5],
      border_radius: [12],
      color: ["#ff0000"],
      text: ["Now"],
      text_runs: [runs],
      clear_text_formatting: [true, { text_runs: undefined }],
      italic: [true],
      uppercase: [true],
      vertical_align: ["bottom"],
      letter_spacing: [3],
      line_height: [1.5],
      line_spacing: [20, { line_height: 1.25 }],
      outline_color: ["#00ff00"],
      outline_width: [7],
      shadow: [{ color: "#0000ff", opacity: 0.5, radius: 9, offset_x: 8, offset_y: 7 }],
      text_background: [
        {
          color: "#0000ff",
          opacity: 0.5,
          radius: 9,
          padding: 8,
          outline_color: "#00ff00",
          outline_width: 6,
        },
      ],
      device_category: ["macbook"],
      device_frame_id: [frame],
      star_points: [7],
      clip_to_template: [true],
      fill_style: ["gradient"],
      fill_gradient: [gradient],
      shrink_to_fit: [true],
      locked: [true],
      z_order: ["back", { z_index: 0 }],
    },
  },
  {
    tool: "update_row",
    target: { row_id: ROW },
    read: snapshotOf,
    others: [],
    cases: {
      ...background,
      background_blur: [4],
      label: ["New"],
      width: [500],
      height: [600],
      span_background: [true],
      show_device: [false],
      device_category: ["macbook", { default_device_category: "macbook" }],
      device_frame_id: [frame, { default_device_frame_id: frame }],
      exclude_from_upload: [true],
    },
  },
  {
    tool: "update_template",
    target: { row_id: ROW, template_id: row.templates[1]!.id },
    read: (data) => snapshotOf(data).templates[1],
    others: ["background_blur"],
    cases: { ...background, override_background: [true] },
  },
  {
    tool: "set_translation",
    target: { shape_id: SHAPE, locale_code: "de" },
    read: shapeOf,
    others: ["auto_fit"],
    cases: {
      text: ["Los", { translations: { de: "Los" } }],
      text_runs: [runs, { translation_text_runs: { de: runs } }],
    },
  },
  {
    tool: "set_locale_layout",
    target: { shape_id: SHAPE, locale_code: "de" },
    // A snapshot shows the base language.
    read: (data) => shapeOf(edit(data, "set_base_locale", { code: "de" }).data),
    others: ["reset"],
    cases: layout,
  },
];

/**
 * One test per tool and argument. The rest of the entry, read and cases, travels along so that
 * each test can look up its value and its way of reading.
 */
const rows = TOOLS.flatMap(({ tool, target, others, ...rest }) =>
  Object.keys(MCPToolCatalog.inputSchema(tool).properties!)
    .filter((key) => !["project_id", ...Object.keys(target), ...others].includes(key))
    .map((key) => ({ tool, key, target, ...rest })),
);

test.each(rows)("what $tool sets as $key is read back", ({ tool, key, target, read, cases }) => {
  // Fails with a readable message when the table lacks the argument, before the next line would
  // take an undefined case apart.
  expect(cases, "has a value to send").toHaveProperty(key);
  // Without a second element the argument itself is expected: rotation: [45] gives { rotation: 45
  // }, while line_spacing: [20, …] is looked for as line_height 1.25.
  const [value, told = { [key]: value }] = cases[key]!;
  // A locale for the picture is refused without a path, so this one argument brings a second. For
  // the others the value is false, and spreading that adds nothing.
  const path = key === "background_image_locale" && { background_image_path: "/sky.png" };
  const images = new Map([["/sky.png", { width: 10, height: 10 }]]);
  const sent = { ...target, ...path, [key]: value };
  // The value must not be there beforehand, or the match after the edit would pass even if the
  // tool did nothing.
  expect(read(document)).not.toMatchObject(told);
  const { data } = edit(document, tool, sent, makeEditContext({ images }));
  expect(read(data)).toMatchObject(told);
});

/** The fields of shapes that other tools set, or only the user. */
const NOT_UPDATED = [
  "id",
  "type",
  "lineSpacing",
  "translationKey",
  "imageFileName",
  "imageCrop",
  "deviceBodyColorData",
  "screenshotFileName",
  "devicePitch",
  "deviceYaw",
  "deviceBodyMaterial",
  "deviceLighting",
  "hideCameraCutout",
  "svgContent",
  "svgUseColor",
  "fillImageConfig",
];

test("update_shape sets every other field of shapes", () => {
  // Relies on update_shape being the first entry of TOOLS.
  const { tool, target, cases } = TOOLS[0]!;
  const shapeIn = ({ rows }: ProjectData): Values => ({
    ...rows[0]!.shapes.find(({ id }) => id === SHAPE),
  });
  const before = shapeIn(document);
  // Each case is applied by itself to the untouched document, so a later case can't hide what an
  // earlier one changed.
  const updated = Object.entries(cases).map(([key, [value]]) =>
    shapeIn(edit(document, tool, { ...target, [key]: value }).data),
  );
  const names = Object.keys(STORED_SHAPE.fields);
  // A field is left over when it is identical to its old value after every single edit. The
  // comparison is by order too, so NOT_UPDATED has to follow the order of the stored fields, and a
  // new stored field needs either a case above or a place in that list.
  expect(names.filter((name) => updated.every((shape) => shape[name] === before[name]))).toEqual(
    NOT_UPDATED,
  );
});
