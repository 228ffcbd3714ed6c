/*
 * Checks which pictures, fonts and device frames are requested before anything is drawn. The first
 * test fills one row with things that show and things that don't, and collects it for two
 * languages. The second records the requests handed to a loader instead of loading them.
 */
import { expect, test } from "vitest";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import type { ResourceRequests } from "../resources/ResourceRequests.ts";
import { collectTemplateResources } from "./collectTemplateResources.ts";
import { loadEveryLanguage } from "./loadEveryLanguage.ts";

const picture = (fileName: string) => ({ ...BackgroundImageConfig.make(), fileName });

test("a screenshot asks for what it shows, and nothing else", () => {
  // Three shapes must leave no trace: one far to the right of the first screenshot, one of a
  // hidden type, and one whose picture goes unused because its fill is a colour.
  const row = makeRow({
    backgroundStyle: "image",
    backgroundImageConfig: {
      ...picture("base.png"),
      localeImages: { de: { svgContent: "<svg/>" } },
    },
    hiddenShapeTypes: ["svg"],
    shapes: [
      makeShape({ type: "image", imageFileName: "photo.png" }),
      makeShape({ type: "image", imageFileName: "elsewhere.png", x: 1500 }),
      makeShape({ type: "svg", svgContent: "<svg>hidden</svg>" }),
      makeShape({ fillStyle: "image", fillImageConfig: picture("fill.png") }),
      makeShape({ fillStyle: "color", fillImageConfig: picture("unused.png") }),
      makeShape({
        type: "device",
        screenshotFileName: "screen.png",
        deviceFrameId: "iphone17-black-portrait",
      }),
      makeShape({ type: "text", text: "Hi", fontName: "Futura", fontSize: 20 }),
      makeShape({ type: "text", text: "you", fontName: "Futura", fontSize: 20 }),
    ],
  });
  const english = collectTemplateResources({ row, index: 0, localeCode: "en" }, 1);
  // Sets keep the order of insertion, so the background comes first and the shapes follow in their
  // order.
  expect([...english.images]).toEqual(["base.png", "photo.png", "fill.png", "screen.png"]);
  expect(english.svgs.size).toBe(0);
  expect(english.deviceFrames.size).toBe(1);
  // Both texts use the same font, so their characters are joined under one key.
  expect([...english.fonts.values()]).toEqual(["Hiyou"]);
  expect([...english.fontNames]).toEqual(["Futura"]);

  const german = collectTemplateResources({ row, index: 0, localeCode: "de" }, 1);
  // The German background replaces the common one, which is then not asked for at all.
  expect([...german.svgs]).toEqual(["<svg/>"]);
  expect(german.images.has("base.png")).toBe(false);
});

test("before overflow checks the texts of every language are loaded at once", async () => {
  const shape = makeShape({ id: "A", type: "text", text: "One", fontSize: 20 });
  const state = makeLocaleState(["en", "de", "fr"], { de: { A: { text: "Eins", fontSize: 30 } } });
  const loads: ResourceRequests[] = [];
  await loadEveryLanguage(makeDocument([makeRow({ shapes: [shape] })], state), {
    load: (requests) => Promise.resolve(void loads.push(requests)),
  });
  expect(loads).toHaveLength(1);
  // French has no text of its own, so "One" is counted for English and again for French. The
  // German text has another size and thus a font key of its own.
  expect([...loads[0]!.fonts.values()]).toEqual(["OneOne", "Eins"]);
});
