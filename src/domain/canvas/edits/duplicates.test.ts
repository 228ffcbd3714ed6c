import { expect, it } from "vitest";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { insertDuplicates, planDuplicates } from "./duplicates.ts";

const device = makeShape({ id: "a", type: "device", x: 10, screenshotFileName: "a.png" });
const filled = makeShape({
  id: "b",
  isLocked: true,
  fillImageConfig: { ...BackgroundImageConfig.make(), fileName: "b.png", opacity: 0.5 },
});
const state = makeLocaleState(["en", "fr", "de"], {
  fr: { a: { overrideImageFileName: "fr.png", offsetX: 3 } },
  de: { a: { overrideImageFileName: "de.png" }, b: { offsetX: 4 } },
});
const plan = planDuplicates([device, filled], state);
const [copyOfDevice, copyOfFilled] = plan.entries.map((entry) => entry.id);

it("plans a file for every picture that the shapes have", () => {
  expect(plan.copies).toEqual([
    { from: "a.png", to: `${copyOfDevice}.png` },
    { from: "fr.png", to: `${copyOfDevice}-fr.png` },
    { from: "de.png", to: `${copyOfDevice}-de.png` },
    { from: "b.png", to: `fill-${copyOfFilled}.png` },
  ]);
});

it("gives each copy its own files, in every language", () => {
  const data = makeDocument([makeRow({ shapes: [device, filled] })], state);
  const place = (source: typeof device) => ({ x: source.x + 50, y: 50 });
  const edited = insertDuplicates(data, "row", plan, place);

  expect(edited.rows[0]?.shapes).toEqual([
    device,
    filled,
    { ...device, id: copyOfDevice, x: 60, y: 50, screenshotFileName: `${copyOfDevice}.png` },
    {
      ...filled,
      id: copyOfFilled,
      x: 50,
      y: 50,
      fillImageConfig: { ...filled.fillImageConfig, fileName: `fill-${copyOfFilled}.png` },
    },
  ]);
  expect(edited.localeState?.overrides).toEqual({
    fr: {
      ...state.overrides["fr"],
      [`${copyOfDevice}`]: { overrideImageFileName: `${copyOfDevice}-fr.png`, offsetX: 3 },
    },
    de: {
      ...state.overrides["de"],
      [`${copyOfDevice}`]: { overrideImageFileName: `${copyOfDevice}-de.png` },
      [`${copyOfFilled}`]: { offsetX: 4 },
    },
  });
});
