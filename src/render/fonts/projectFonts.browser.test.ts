/*
 * Runs a project's fonts through the resource loader in a real browser, from font files built in
 * memory to letters on a canvas. Each test puts files under blob addresses, opens a project that
 * lists them, and measures the letter A, whose width tells which file drew it. The faces go into
 * the page's one font set, so every loader is deactivated after its test. The last group checks
 * which files the clean-up asks the host to delete, with a mock in the host's place.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { projectResourceUrl } from "#shared/resourceUrls.ts";
import { buildCollection, buildFont, type TestFont } from "#test/fonts/buildFont.ts";
import { createResourceLoader, type ResourceLoader } from "../resources/ResourceLoader.ts";
import { emptyRequests } from "../resources/ResourceRequests.ts";
import { drawingSurface } from "../drawingSurface.ts";

/**
 * Serves both as the project's listing and as the place where its files are found, so a test can
 * list a file that can't be fetched.
 */
const addresses = new Map<string, string>();
vi.mock(import("#shared/resourceUrls.ts"), { spy: true });
// A name without an entry gets an address that leads to no blob, so reading it fails.
vi.mocked(projectResourceUrl).mockImplementation(
  (_, fileName) => addresses.get(fileName) ?? "blob:missing",
);

const loaders: ResourceLoader[] = [];
const pruneProjectFonts = vi.fn<typeof host.pruneProjectFonts>();

beforeEach(() => {
  // The clean-up calls `host` as a global, so the mock has to be one.
  vi.stubGlobal("host", { pruneProjectFonts });
  // The host deletes what it is asked to.
  pruneProjectFonts.mockReset().mockImplementation(async (_, candidates) => candidates);
  vi.spyOn(console, "warn").mockImplementation(() => {});
});

afterEach(() => {
  // Takes the loaders out of the list while deactivating them, so that no face stays in the page's
  // font set for the next test.
  for (const loader of loaders.splice(0)) loader.deactivate();
  addresses.clear();
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

function put(fileName: string, bytes: BlobPart): void {
  addresses.set(fileName, URL.createObjectURL(new Blob([bytes])));
}

function openProject(files: Readonly<Record<string, TestFont>> = {}): ResourceLoader {
  for (const [fileName, font] of Object.entries(files)) put(fileName, buildFont(font));
  // The listing is read anew at each call, so files put after opening are found by `reloadFonts`.
  const loader = createResourceLoader("P", async () => [...addresses.keys()]);
  loaders.push(loader);
  return loader;
}

/** How wide a letter is drawn, in thousandths of the font size: the mark of each test font. */
function letterWidth(name: string, weight = 400): number {
  const context = drawingSurface(1, 1);
  // At 1000px, a letter of 310 thousandths measures 310 pixels. If the named font is absent,
  // monospace draws the letter.
  context.font = `${weight} 1000px "${name}", monospace`;
  return Math.round(context.measureText("A").width);
}

/**
 * The width of the fallback, measured before any project is opened. Getting it for a name means
 * that no face of that name is in use.
 */
const NOT_A_TEST_FONT = letterWidth("No such font");

describe("text in a project's fonts", () => {
  test("is drawn under every name that a document may use", async () => {
    const regular: TestFont = {
      family: "Brand",
      styleName: "Text",
      fullName: "The Brand",
      postScriptName: "Brand-Text",
      letterWidth: 310,
    };
    await openProject({ "brand.ttf": regular }).loadFonts();
    const names = ["Brand", "Brand Text", "The Brand", "Brand-Text"];
    expect(names.map((name) => letterWidth(name))).toEqual([310, 310, 310, 310]);
  });

  test("needs no other files than those that can draw its font's name", async () => {
    const loader = openProject({
      "brand.ttf": { family: "Brand", styleName: "Text", postScriptName: "Brand-Text" },
      "brand-bold.ttf": { family: "Brand", styleName: "Bold", bold: true },
      "arial.ttf": { family: "Arial" },
      "inter.ttf": { family: "Inter Variable" },
      "flex.ttf": {
        family: "Flex",
        weights: { min: 100, max: 900 },
        instances: [{ styleName: "Black", postScriptName: "Flex-Black", weight: 850 }],
      },
    });
    const filesFor = async (...names: readonly string[]) => [
      ...(await loader.files!.fontFiles(names)).keys(),
    ];
    // What no font is named for is set in the system's, which this project has its own file of.
    expect(await filesFor()).toEqual(["inter.ttf"]);
    // Names are compared without regard to case. The answer keeps the order in which the files
    // were listed, not that of the names asked for.
    expect(await filesFor("brand")).toEqual(["brand.ttf", "brand-bold.ttf", "inter.ttf"]);
    // A PostScript name also stands for its family, here Brand, so the bold file counts although
    // it lacks the name itself.
    expect(await filesFor("Brand-Text")).toEqual(["brand.ttf", "brand-bold.ttf", "inter.ttf"]);
    // Arial is among the look-alikes of Helvetica Neue, so the project's own file of it may be
    // what draws the text.
    expect(await filesFor("Helvetica Neue")).toEqual(["arial.ttf", "inter.ttf"]);
    expect(await filesFor("Flex Black")).toEqual(["inter.ttf", "flex.ttf"]);
  });

  test("takes the weight asked for from a variable font, and from a named instance its own", async () => {
    const flex: TestFont = {
      family: "Flex",
      weights: { min: 100, max: 900 },
      instances: [{ styleName: "Black", postScriptName: "Flex-Black", weight: 850 }],
    };
    const loader = openProject({ "flex.ttf": flex });
    await loader.loadFonts();
    expect([letterWidth("Flex", 300), letterWidth("Flex", 700)]).toEqual([300, 700]);
    // Loading the files only notes the named instances. Their faces are made when a request names
    // them.
    expect(letterWidth("Flex Black")).toBe(NOT_A_TEST_FONT);

    // Screenshots are drawn at the same time, and each has to wait for the face.
    const requests = { ...emptyRequests(), fontNames: new Set(["Flex Black"]) };
    const widths = [1, 2].map(() => loader.load(requests).then(() => letterWidth("Flex Black")));
    // Both requests share one job for the instance. The letter is asked for at weight 400 but
    // comes out 850 wide, because the instance's face has only its own weight.
    expect(await Promise.all(widths)).toEqual([850, 850]);
  });

  test("finds each face of a collection, beside files that are no fonts", async () => {
    // The ending is in capitals because font files are told by their ending in any case.
    put(
      "pair.TTC",
      buildCollection(
        { family: "Pair One", letterWidth: 210 },
        { family: "Pair Two", letterWidth: 220 },
      ),
    );
    put("notes.txt", "text");
    // Passes for a font by its name, unlike the text file, but must end in no warning either.
    put("web.woff2", "wOF2 and more");
    const loader = openProject({
      "weightless.ttf": { family: "Odd", weightClass: 0, letterWidth: 230 },
    });
    await loader.loadFonts();
    expect(["Pair One", "Pair Two", "Odd"].map((name) => letterWidth(name))).toEqual([
      210, 220, 230,
    ]);
    expect(console.warn).not.toHaveBeenCalled();
  });

  test("is drawn by the last listed of the files with the same face, whenever each came", async () => {
    put("old.ttf", buildFont({ family: "Brand", letterWidth: 310 }));
    put("new.ttf", buildFont({ family: "Brand", letterWidth: 320 }));
    const instances = [{ styleName: "Text", weight: 400 }];
    put("flex.ttf", buildFont({ family: "Flex", weights: { min: 100, max: 900 }, instances }));
    put("text.ttf", buildFont({ family: "Flex", styleName: "Text", letterWidth: 330 }));
    // The listing is kept apart from the addresses here, so that each step can set the order of
    // the files.
    let names: readonly string[] = [];
    const loader = createResourceLoader("P", async () => names);
    loaders.push(loader);
    const widths = async (...listed: readonly string[]) => {
      names = listed;
      await loader.reloadFonts();
      await loader.loadInstances(["Flex Text"]);
      return [letterWidth("Brand"), letterWidth("Flex Text")];
    };
    // The widths name the files: 310 is old.ttf, 320 new.ttf, 330 text.ttf, and 400 the instance
    // of flex.ttf at its weight.
    expect(await widths("old.ttf", "text.ttf")).toEqual([310, 330]);
    // Fonts that came along with a pasted text.
    expect(await widths("new.ttf", "flex.ttf", "old.ttf", "text.ttf")).toEqual([310, 330]);
    // Now flex.ttf is the last file that knows "Flex Text", so its instance is made and draws the
    // text.
    expect(await widths("old.ttf", "text.ttf", "new.ttf", "flex.ttf")).toEqual([320, 400]);
    // No file is read again here. The faces are only taken out and added in the listed order,
    // which puts text.ttf after the instance made in the step before.
    expect(await widths("new.ttf", "flex.ttf", "old.ttf", "text.ttf")).toEqual([310, 330]);
  });

  test("is drawn in them only while the project is active", async () => {
    const loader = openProject({ "a.ttf": { family: "Shown", letterWidth: 330 } });
    // Deactivated before loading, so the faces are made but stay out of the page's font set until
    // `activate` adds them.
    loader.deactivate();
    await loader.loadFonts();
    expect(letterWidth("Shown")).toBe(NOT_A_TEST_FONT);
    loader.activate();
    expect(letterWidth("Shown")).toBe(330);
    loader.deactivate();
    expect(letterWidth("Shown")).toBe(NOT_A_TEST_FONT);
  });

  test("is still drawn in them for who began before the project was closed", async () => {
    const loader = openProject({ "a.ttf": { family: "Kept", letterWidth: 330 } });
    await loader.loadFonts();
    const [first, second] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()];
    // Two works hold the fonts at once, so the closing of the project has to wait for both.
    const works = [first, second].map(({ promise }) => loader.keepActive(() => promise));
    loader.deactivate();
    first.reject(new Error("cancelled"));
    // A work that fails lets go of the fonts as well. One holder is left, so the faces stay.
    await expect(works[0]).rejects.toThrow("cancelled");
    expect(letterWidth("Kept")).toBe(330);
    second.resolve();
    await works[1];
    // With the last holder gone, the deactivation that was put off takes place.
    expect(letterWidth("Kept")).toBe(NOT_A_TEST_FONT);
  });

  test("is drawn in a font that the browser refuses for one of its tables", async () => {
    // The browser refuses the font for this one-byte table. The loader then tries the file with
    // one table left out at a time, until a version is accepted.
    const tables = { gasp: new Uint8Array(1) };
    const loader = openProject({ "a.ttf": { family: "Refused", letterWidth: 350, tables } });
    await loader.loadFonts();
    expect(letterWidth("Refused")).toBe(350);
    // The failed first attempt must not leave a second entry for the same face.
    expect(loader.facesOf("a.ttf")).toHaveLength(1);
  });

  test("survives a font that can't be read", async () => {
    put("missing.ttf", "");
    addresses.set("missing.ttf", "blob:missing");
    put("broken.ttf", buildFont({ family: "Broken", tables: { head: null } }));
    const loader = openProject({ "good.ttf": { family: "Good", letterWidth: 340 } });
    await loader.loadFonts();
    expect(letterWidth("Good")).toBe(340);
    const warnings = vi.mocked(console.warn).mock.calls.map(([text]) => text);
    // Compared as sets, because the files are read at the same time and either may fail first.
    expect(new Set(warnings)).toEqual(
      new Set(["Font broken.ttf could not be loaded", "Font missing.ttf could not be loaded"]),
    );
  });
});

test("the font controls learn of new files", async () => {
  const loader = openProject({ "a.ttf": { family: "First" } });
  const families = vi.fn<() => void>();
  // The functions are taken off the loader, so they must work without `this`.
  const { fontRegistry, subscribeFontRegistry } = loader;
  const unsubscribe = subscribeFontRegistry(families);
  await loader.loadFonts();
  const before = fontRegistry();
  expect([...before.byFamily.keys()]).toEqual(["First"]);
  await loader.loadFonts();
  // A repeated `loadFonts` answers with the work already done, so the registry stays the same
  // object and no listener is called.
  expect(fontRegistry()).toBe(before);

  put("b.ttf", buildFont({ family: "Second" }));
  await loader.reloadFonts();
  expect([...fontRegistry().byFamily.keys()]).toEqual(["First", "Second"]);
  expect(loader.facesOf("b.ttf").map((face) => face.familyName)).toEqual(["Second"]);
  // One call for the first loading and one for the reload.
  expect(families).toHaveBeenCalledTimes(2);
  unsubscribe();
  await loader.reloadFonts();
  expect(families).toHaveBeenCalledTimes(2);
});

describe("the clean-up of font files", () => {
  const FONTS = {
    "inter.ttf": { family: "Inter Test", postScriptName: "InterTest-Regular", letterWidth: 350 },
    "other.ttf": { family: "Other" },
  };

  /** A project whose document has used the font and dropped it again. */
  async function projectThatUsed(fontName: string): Promise<ResourceLoader> {
    const loader = openProject(FONTS);
    // A forced clean-up that names the font as used and held marks its family as once used. It
    // also spends the one request about shared template fonts, which is why later calls to the
    // host end in false.
    await loader.cleanupFonts([fontName], [fontName], true);
    // Forgets the calls so far but keeps the mock's answer, so tests count only what comes after.
    pruneProjectFonts.mockClear();
    return loader;
  }

  test("deletes a font that was used and that nothing holds any more", async () => {
    const loader = await projectThatUsed("Inter Test");
    expect(letterWidth("Inter Test")).toBe(350);
    await loader.cleanupFonts([], [], true);
    // The font was used earlier and is held by nothing now. Other was never used, so its file
    // isn't offered for deletion.
    expect(pruneProjectFonts.mock.calls).toEqual([["P", ["inter.ttf"], [], false]]);
    expect(letterWidth("Inter Test")).toBe(NOT_A_TEST_FONT);
    expect([...loader.fontRegistry().byFamily.keys()]).toEqual(["Other"]);

    put("inter.ttf", buildFont({ family: "Inter Test", letterWidth: 360 }));
    await loader.reloadFonts();
    // The deleted file was forgotten, so its name counts as new and the other content is read. A
    // file still known would have been skipped.
    expect(letterWidth("Inter Test")).toBe(360);
  });

  // The spellings must all lead to the family Inter Test, even the PostScript name of a bold face
  // that the project lacks.
  test.each(["Inter Test", "inter test", "InterTest-Regular", "InterTest-Bold"])(
    "keeps it while undo, the clipboard or a draft still says %s",
    async (name) => {
      const loader = await projectThatUsed("Inter Test");
      await loader.cleanupFonts([], ["A caption", name], true);
      expect(pruneProjectFonts).not.toHaveBeenCalled();
    },
  );

  test("never asks for a font that no document has used", async () => {
    // No file of the project has this family, so none of its families is ever marked as used.
    const loader = await projectThatUsed("Roboto");
    await loader.cleanupFonts([], [], true);
    expect(pruneProjectFonts).not.toHaveBeenCalled();
  });

  test("keeps imported files until a document has used and dropped them", async () => {
    const loader = await projectThatUsed("Inter Test");
    loader.beginFontImport();
    // The font could go by now, but no deletion is asked for while an import is under way, even
    // when forced.
    await loader.cleanupFonts([], [], true);
    expect(pruneProjectFonts).not.toHaveBeenCalled();

    // The user picks the file that is already there, so it must outlive the import too.
    loader.pinImportedFonts(["inter.ttf"]);
    await loader.reloadFonts();
    loader.endFontImport();
    await loader.cleanupFonts([], [], true);
    expect(pruneProjectFonts).not.toHaveBeenCalled();

    // Using the family takes the pin off its file, so the next clean-up without a holder may
    // delete it.
    await loader.cleanupFonts(["Inter Test"], ["Inter Test"], true);
    await loader.cleanupFonts([], [], true);
    expect(pruneProjectFonts.mock.calls).toEqual([["P", ["inter.ttf"], [], false]]);
  });

  test("waits half a minute after the host was last asked, unless forced", async () => {
    // Only the date is faked. Real timers keep running for the loading of the fonts.
    vi.useFakeTimers({ toFake: ["Date"] });
    const loader = await projectThatUsed("Inter Test");
    // The time counts from the clean-up in `projectThatUsed`, which did ask the host. One
    // millisecond short of 30,000 is still too early.
    vi.advanceTimersByTime(29_999);
    await loader.cleanupFonts([], [], false);
    expect(pruneProjectFonts).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    await loader.cleanupFonts([], [], false);
    expect(pruneProjectFonts).toHaveBeenCalledOnce();
  });

  test("lets the host look for unused template fonts once, telling it which families are held", async () => {
    const loader = openProject(FONTS);
    // Needs no force, as the host was not asked before. The second call finds the shared fonts
    // dealt with and no family ever used, so it asks nothing.
    await loader.cleanupFonts([], ["InterTest-Bold"], false);
    await loader.cleanupFonts([], ["InterTest-Bold"], true);
    // The held PostScript name reaches the host as its family, and no file of the project's own is
    // offered.
    expect(pruneProjectFonts.mock.calls).toEqual([["P", [], ["Inter Test"], true]]);
  });

  test("keeps template fonts while it can't tell whether they are held", async () => {
    const inter = buildFont(FONTS["inter.ttf"]);
    // The file is listed but can't be read, so its families are unknown and the request about
    // shared fonts is put off.
    addresses.set("inter.ttf", "blob:missing");
    const loader = openProject({ "other.ttf": FONTS["other.ttf"] });
    await loader.cleanupFonts(["InterTest-Bold"], ["InterTest-Bold"], true);
    expect(pruneProjectFonts).not.toHaveBeenCalled();

    put("inter.ttf", inter);
    // When the listing itself fails, no file is known at all. That must not pass for a project
    // whose fonts have all been read.
    const unlisted = createResourceLoader("P", async () => {
      throw new Error("busy");
    });
    await unlisted.cleanupFonts(["InterTest-Bold"], ["InterTest-Bold"], true);
    expect(pruneProjectFonts).not.toHaveBeenCalled();
  });
});
