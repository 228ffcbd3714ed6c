import { expect, test } from "vitest";
import { makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { StringMap } from "../core/StringMap.ts";
import { BackgroundImageConfig } from "../document/fills/BackgroundImageConfig.ts";
import { CodableColor } from "../document/fills/CodableColor.ts";
import { DEFAULT_LOCALE_STATE } from "../document/LocaleState.ts";
import type { ScreenshotRow } from "../document/rows/ScreenshotRow.ts";
import { Project } from "../project/Project.ts";
import { RichText } from "../text/RichText.ts";
import { MCPSnapshot } from "./MCPSnapshot.ts";
import type { SnapshotContext } from "./snapshots/SnapshotContext.ts";

const context: SnapshotContext = {
  overflows: () => false,
  lacksLetters: () => false,
  includeTranslations: true,
};

/** The value as agents get it: members that don't apply are left out. */
function sent(value: unknown): unknown {
  return JSON.parse(JSON.stringify(value));
}

function snapshotOf(row: ScreenshotRow, state = DEFAULT_LOCALE_STATE, given = context) {
  return sent(MCPSnapshot.row(row, 0, state, given));
}

test("a plain row tells only what it has", () => {
  const row = makeRow({
    id: "R",
    templateCount: 1,
    templateWidth: 1242.9,
    shapes: [makeShape({ id: "S", colorData: CodableColor.make(1, 0, 0, 0.5), x: 5000 })],
  });
  const expected = {
    id: "R",
    index: 0,
    label: "Row",
    width: 1242,
    height: 2000,
    span_background: false,
    show_device: true,
    background: { style: "color", color: "#ffffff" },
    templates: [{ id: row.templates[0]!.id, index: 0, override_background: false }],
    shapes: [
      {
        id: "S",
        type: "rectangle",
        template_index: 0,
        x: 5000,
        y: 0,
        width: 100,
        height: 100,
        rotation: 0,
        opacity: 1,
        color: "#ff0000",
        z_index: 0,
      },
    ],
  };
  expect(snapshotOf(row)).toEqual(expected);
  expect(JSON.stringify(snapshotOf(row))).toBe(JSON.stringify(expected));
});

test("a shape shows what each language has of its own", () => {
  const richText = RichText.encode([{ text: "Hallo", bold: true, fontSize: 72 }]);
  const shape = makeShape({ id: "S", type: "text", text: "Hello", translationKey: "greeting" });
  const state = makeLocaleState(["en", "de", "fr"], {
    de: { greeting: { text: "Hallo", richText }, S: { overrideImageFileName: "de.png" } },
    fr: { greeting: { text: "Salut" } },
  });
  const faults = {
    overflows: ({ text }: { readonly text?: string }) => text !== "Hello",
    lacksLetters: ({ text }: { readonly text?: string }) => text === "Salut",
  };
  const row = makeRow({ shapes: [shape] });

  expect(snapshotOf(row, state, { ...faults, includeTranslations: true })).toMatchObject({
    shapes: [
      {
        text: "Hello",
        translations: { de: "Hallo", fr: "Salut" },
        translation_text_runs: { de: [{ text: "Hallo", font_weight: 700 }] },
        image_overrides: { de: "de.png" },
        text_overflow_locales: ["de", "fr"],
        missing_letters_locales: ["fr"],
      },
    ],
  });
  const brief = JSON.stringify(snapshotOf(row, state, { ...faults, includeTranslations: false }));
  expect(brief).toContain("text_overflow_locales");
  expect(brief).not.toMatch(/translation|image_overrides/);
});

test("effects that are switched off aren't told", () => {
  const shadow = { enabled: true, radius: 4 };
  const shapes = [
    makeShape({ shadow }),
    makeShape({ shadow: { ...shadow, enabled: false }, textBackgroundPadding: 3 }),
    makeShape({ textBackgroundColorData: CodableColor.black }),
  ];
  expect(snapshotOf(makeRow({ shapes }))).toMatchObject({
    shapes: [
      { shadow: { color: "#000000", opacity: 0.3, radius: 4, offset_x: 0, offset_y: 30 } },
      expect.not.objectContaining({
        shadow: expect.anything(),
        text_background: expect.anything(),
      }),
      { text_background: { color: "#000000" } },
    ],
  });
});

test("a language's artwork has no file to name", () => {
  const backgroundImageConfig = {
    ...BackgroundImageConfig.make(),
    fileName: "all.png",
    localeImages: StringMap.from([
      ["de", { fileName: "de.png" }],
      ["fr", { svgContent: "<svg/>" }],
    ]),
  };
  expect(snapshotOf(makeRow({ backgroundStyle: "image", backgroundImageConfig }))).toMatchObject({
    background: {
      style: "image",
      image_file: "all.png",
      image_overrides: { de: "de.png", fr: "svg" },
      image_fill_mode: "fill",
      image_opacity: 1,
    },
  });
});

test("rows that were asked for keep their place in the project", () => {
  const rows = [makeRow({ id: "A" }), makeRow({ id: "B" })];
  const state = DEFAULT_LOCALE_STATE;
  const project = MCPSnapshot.project("P", "Trips", rows, state, context, new Set(["B"]));
  expect(project).toMatchObject({ id: "P", name: "Trips", rows: [{ id: "B", index: 1 }] });
  expect(project.locales).toEqual([
    { code: "en", label: "English", is_base: true, is_active: true },
  ]);
});

test("a listed project tells its store links, and its time to the second", () => {
  const project = { ...Project.make("Trips", "P"), modifiedAt: 0.999, ascAppId: "12" };
  expect(sent(MCPSnapshot.projectList([project], "P"))).toEqual([
    {
      id: "P",
      name: "Trips",
      is_active: true,
      is_starred: false,
      asc_app_id: "12",
      modified_at: "2001-01-01T00:00:00Z",
    },
  ]);
});
