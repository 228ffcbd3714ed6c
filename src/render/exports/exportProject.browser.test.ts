import { expect, test, vi } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { pictureOf } from "#test/drawing/pixels.ts";
import { loaded } from "#test/drawing/resources.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { planExport } from "#domain/export/ExportPlan.ts";
import type { ProjectFiles } from "../RenderResources.ts";
import { exportProject } from "./exportProject.ts";

const row = makeRow({
  templateCount: 4,
  templateWidth: 10,
  templateHeight: 5,
  shapes: [makeShape({ type: "image", imageFileName: "gone.png", width: 40, height: 5 })],
});
const languages = makeLocaleState(["en", "de"]);
const data = makeDocument([row], languages);
const plan = planExport(data.rows, "Shop", languages, {
  format: "png",
  namingScheme: "standard",
  customSuffix: "",
});

test("each screenshot is drawn once for the languages that look the same, as opaque pixels", async () => {
  const written: Blob[] = [];
  const progress: number[] = [];
  const outcome = await exportProject(
    plan,
    data,
    loaded(),
    async (_, image) => {
      if ("bytes" in image) written.push(new Blob([new Uint8Array(image.bytes)]));
    },
    { onProgress: (count) => progress.push(count) },
  );
  expect(progress).toEqual([2, 4, 6, 8]);
  expect(progress.at(-1)).toBe(plan.fileCount);
  expect(outcome.unrenderable).toEqual(["gone.png"]);
  expect(await createImageBitmap(written[0]!)).toMatchObject({ width: 10, height: 5 });
  // Truecolour without alpha: the App Store takes nothing else.
  expect(new Uint8Array(await written[0]!.arrayBuffer())[25]).toBe(2);
});

test.each<[string, ProjectFiles | undefined]>([
  ["workers", { addressOf: String, fontFiles: async () => new Map() }],
  ["the page alone", undefined],
])("artwork is drawn once for the languages that show it alike: %s", async (_, files) => {
  const codes = ["en", "de", "fr", "es", "it", "ja"];
  const art = { type: "svg", svgContent: "art", width: 10, height: 5 } as const;
  const state = makeLocaleState(codes, {
    ...Object.fromEntries(codes.slice(1).map((code) => [code, { text: { text: code } }])),
    fr: { art: { offsetX: 4 } },
  });
  const ground = { svgContent: "ground", localeImages: { de: { svgContent: "art" } } };
  const translated = makeDocument(
    [
      {
        ...row,
        backgroundStyle: "image",
        backgroundImageConfig: { ...BackgroundImageConfig.make(), ...ground },
        shapes: [makeShape({ ...art, id: "art" }), makeShape({ type: "text", id: "text" })],
      },
    ],
    state,
  );
  const svgs = { art: pictureOf(10, 5, "#f00", "#00f"), ground: pictureOf(10, 5, "#0f0", "#ff0") };
  const resources = { ...loaded({ svgs }), ...(files && { files }) };
  const drawings = vi.spyOn(resources, "svg");
  const drawnByPage = vi.spyOn(console, "warn");
  const exported = async (localeFilter?: string) => {
    const options = { format: "png", namingScheme: "standard", localeFilter } as const;
    const written = new Map<string, unknown>();
    await exportProject(
      planExport(translated.rows, "Shop", state, options),
      translated,
      resources,
      async ([path = ""], image) => void written.set(path, image),
    );
    return written;
  };
  const together = await exported();
  // Both backgrounds in each screenshot, the artwork in the first one, and where it was moved to.
  expect(drawings).toHaveBeenCalledTimes(2 * 4 + 1 + 2);
  const apart = await Promise.all(codes.map(exported));
  expect(together).toEqual(new Map(apart.flatMap((alone) => [...alone])));
  expect(together.size).toBe(4 * codes.length);
  expect(drawnByPage).not.toHaveBeenCalled();
});

test("workers get the fonts of the whole document, chosen once", async () => {
  const text = (index: number) =>
    makeShape({ id: `${index}`, type: "text", x: 10 * index, width: 5, fontName: `Font ${index}` });
  const fonts = makeDocument(
    [{ ...row, shapes: [text(0), text(1), text(2)] }],
    makeLocaleState(["en", "de"], { de: { 2: { fontName: "German" } } }),
  );
  const fontFiles = vi.fn<ProjectFiles["fontFiles"]>(async () => new Map());
  const resources = { ...loaded(), files: { addressOf: String, fontFiles } };
  await exportProject(plan, fonts, resources, async () => {});
  expect(fontFiles).toHaveBeenCalledOnce();
  expect([...fontFiles.mock.calls[0]![0]]).toEqual(["Font 0", "Font 1", "Font 2", "German"]);
});

test("a failed write ends the export before another starts, once those beside it have settled", async () => {
  let [inFlight, started] = [0, 0];
  const write = async () => {
    const isFailing = ++started === 6;
    inFlight += 1;
    if (!isFailing) await new Promise((resolve) => setTimeout(resolve, 500));
    inFlight -= 1;
    if (isFailing) throw new Error("The disk is full");
  };
  const many = { ...plan, jobs: Array.from({ length: 20 }, () => plan.jobs[0]!) };
  await expect(exportProject(many, data, loaded(), write)).rejects.toThrow("The disk is full");
  expect({ inFlight, started }).toEqual({ inFlight: 0, started: 6 });
});

test("cancelling during the last write still counts, once that write has ended", async () => {
  const cancelling = new AbortController();
  let [started, written] = [0, 0];
  const write = async () => {
    if (++started === plan.jobs.length) cancelling.abort(new Error("Cancelled"));
    await new Promise((resolve) => setTimeout(resolve, 5));
    written += 1;
  };
  const { signal } = cancelling;
  await expect(exportProject(plan, data, loaded(), write, { signal })).rejects.toThrow("Cancelled");
  expect(written).toBe(plan.jobs.length);
});
