import { describe, expect, test } from "vitest";
import {
  buildCollection,
  buildFont,
  windowsName,
  wordSum,
  type TestFont,
} from "#test/fonts/buildFont.ts";
import { extractFace } from "./extractFace.ts";
import { fontFileFaces, fontFileNames } from "./fontFileFaces.ts";
import { directories, fontTag, fontView, readTableDirectory } from "./tableDirectory.ts";

const INTER: TestFont = {
  family: "Inter",
  styleName: "Bold Italic",
  fullName: "Inter Bold Italic",
  postScriptName: "Inter-BoldItalic",
  weightClass: 700,
  bold: true,
  italic: true,
};

const VARIABLE: TestFont = {
  family: "Flex",
  weights: { min: 100, max: 900 },
  instances: [
    { styleName: " Light ", postScriptName: "Flex-Light", weight: 300 },
    { styleName: "", weight: 400 },
    { styleName: "Black", weight: 900 },
  ],
};

describe("the names of a face", () => {
  test("come from the name table and the OS/2 table", () => {
    expect(fontFileNames(buildFont(INTER))).toEqual([
      {
        family: "Inter",
        styleName: "Bold Italic",
        fullName: "Inter Bold Italic",
        postScriptName: "Inter-BoldItalic",
        bold: true,
        italic: true,
        weight: "700",
        instances: [],
      },
    ]);
  });

  test("without an OS/2 table the face is regular", () => {
    const [names] = fontFileNames(buildFont({ ...INTER, tables: { "OS/2": null } }));
    expect(names).toMatchObject({ weight: "400", bold: false, italic: false });
  });

  test("a variable font tells its range of weights and its named instances", () => {
    const [names] = fontFileNames(buildFont(VARIABLE));
    expect(names?.weight).toBe("100 900");
    expect(names?.instances).toEqual([
      {
        styleName: "Light",
        displayName: "Flex Light",
        postScriptName: "Flex-Light",
        weight: 300,
      },
      { styleName: "Black", displayName: "Flex Black", postScriptName: undefined, weight: 900 },
    ]);
  });

  const macName = (text: string, language = 0) => {
    return { id: 1, text, platform: 1, encoding: 0, language };
  };
  test.each([
    [
      "typographic family first",
      [windowsName(1, "Inter Light"), windowsName(16, "Inter")],
      "Inter",
    ],
    ["an empty typographic family counts", [windowsName(1, "Inter"), windowsName(16, "")], ""],
    ["Windows English first", [windowsName(1, "English"), macName("Mac")], "English"],
    [
      "Macintosh English before another Windows language",
      [macName("Mac"), windowsName(1, "D", 1031)],
      "Mac",
    ],
    [
      "the last among equals",
      [windowsName(1, "Deutsch", 1031), windowsName(1, "Français", 1036)],
      "Français",
    ],
    ["Mac OS Roman letters", [macName("Caf\x8e")], "Café"],
    ["Unicode beyond the basic plane", [windowsName(1, "Emoji 😀")], "Emoji 😀"],
  ])("%s", (_, names, family) => {
    expect(fontFileNames(buildFont({ names }))[0]?.family).toBe(family);
  });
});

describe("damaged and foreign files", () => {
  test("yield no faces, wherever they are cut off", () => {
    for (const whole of [buildFont(VARIABLE), buildCollection(INTER, VARIABLE)]) {
      for (let length = 0; length < whole.length; length += 7) {
        const faces = [...fontFileFaces(whole.slice(0, length))];
        expect(faces.length).toBeLessThan(fontFileNames(whole).length);
      }
    }
  });

  test("yield no faces under another signature", () => {
    const web = buildFont(INTER);
    web.set(new TextEncoder().encode("wOF2"));
    expect([...fontFileFaces(web)]).toEqual([]);
    const collection = buildCollection(INTER);
    collection[5] = 9;
    expect([...fontFileFaces(collection)]).toEqual([]);
    const endless = new Uint8Array(4_000_016);
    endless.set(buildCollection(INTER).subarray(0, 8));
    fontView(endless).setUint32(8, 1_000_000);
    expect(directories(endless)).toEqual([]);
  });

  test("a name record that points outside the file is passed over alone", () => {
    const bytes = buildFont({ family: "Inter", fullName: "Inter Regular" });
    const view = fontView(bytes);
    const names = readTableDirectory(view, 0)?.tables.find(
      (table) => table.tag === fontTag("name"),
    );
    view.setUint16((names?.offset ?? 0) + 6 + 12 + 8, 0xffff);
    expect(fontFileNames(bytes)[0]).toMatchObject({ family: "Inter", fullName: undefined });
  });
});

describe("the faces of a file", () => {
  test("a single font is its own face", () => {
    const bytes = buildFont(INTER);
    expect([...fontFileFaces(bytes)].map((face) => face.buffer)).toEqual([bytes]);
  });

  test("a collection gives its faces in order and leaves out a damaged one", () => {
    const bytes = buildCollection({ family: "One" }, { family: "Two" }, { family: "Three" });
    const familiesOf = () => [...fontFileFaces(bytes)].map((face) => face.names.family);
    expect(familiesOf()).toEqual(["One", "Two", "Three"]);
    fontView(bytes).setUint32(directories(bytes)[1] ?? 0, 0xdeadbeef);
    expect(familiesOf()).toEqual(["One", "Three"]);
  });

  test("a rebuilt face is a sound font file without its signature", () => {
    const signature = new Uint8Array(5).fill(7);
    const face = { ...INTER, tables: { DSIG: signature, "zz  ": signature, AAAA: signature } };
    const collection = buildCollection({ family: "First" }, face);
    const rebuilt = extractFace(collection, directories(collection)[1] ?? 0);
    if (!rebuilt) throw new Error("no face was rebuilt");

    expect(wordSum(rebuilt)).toBe(0xb1b0afba);
    const view = fontView(rebuilt);
    const tables = readTableDirectory(view, 0)?.tables ?? [];
    const tags = tables.map((table) => table.tag);
    expect(tags).toEqual(tags.toSorted((a, b) => a - b));
    expect(tags).not.toContain(fontTag("DSIG"));
    expect(tags).toHaveLength(12);
    for (const [index, { tag, offset, length }] of tables.entries()) {
      expect(offset % 4).toBe(0);
      const padded = rebuilt.slice(offset, offset + Math.ceil(length / 4) * 4);
      if (tag === fontTag("head")) padded.fill(0, 8, 12);
      expect(view.getUint32(12 + 16 * index + 4)).toBe(wordSum(padded));
    }
    expect(fontFileNames(rebuilt)).toEqual(fontFileNames(buildFont(INTER)));
  });

  test("a face that names a table twice is not rebuilt", () => {
    const collection = buildCollection({ family: "One" });
    const directory = directories(collection)[0] ?? 0;
    const view = fontView(collection);
    view.setUint32(directory + 12, view.getUint32(directory + 12 + 16));
    expect(extractFace(collection, directory)).toBeUndefined();
  });
});
