/*
 * Runs takeFonts with a real resource loader on fonts built for the test. Blob URLs stand in for
 * the project's files, and put adds to the same map that the loader lists, as if files had landed
 * in the project.
 */
import { expect, test, vi } from "vitest";
import { createResourceLoader } from "#render/resources/ResourceLoader.ts";
import { projectResourceUrl } from "#shared/resourceUrls.ts";
import { buildFont, type TestFont } from "#test/fonts/buildFont.ts";
import { takeFonts } from "./takeFonts.ts";

vi.mock(import("#shared/resourceUrls.ts"), { spy: true });

test("of the fonts that a project is given, the useless ones go again", async () => {
  const files = new Map<string, string>();
  const put = (fileName: string, font: TestFont): void => {
    files.set(fileName, URL.createObjectURL(new Blob([buildFont(font)])));
  };
  // A font built with this yields no face, which is how takeFonts tells a useless file.
  const useless = { head: null };
  vi.mocked(projectResourceUrl).mockImplementation((_, fileName) => files.get(fileName)!);
  const discardProjectFonts = vi.fn(async () => {});
  vi.stubGlobal("host", { discardProjectFonts });
  vi.spyOn(console, "warn").mockImplementation(() => {});

  put("Old.ttf", { family: "Old", tables: useless });
  const loader = createResourceLoader("P", async () => [...files.keys()]);
  const taken = await takeFonts("P", loader, async () => {
    put("Good.ttf", { family: "Good" });
    put("Bad.ttf", { family: "Bad", tables: useless });
    put("Bad-Bold.ttf", { family: "Bad", tables: useless });
    // Bad-Bold.ttf is there but isn't named, so it is missing from refused and discarded all the
    // same: takeFonts compares the loader's lists from before and after.
    return ["Good.ttf", "Bad.ttf"];
  });
  expect(taken).toEqual({ fileNames: ["Good.ttf"], refused: ["Bad.ttf"] });
  // Its sibling came along unasked. What was there before isn't ours to take.
  expect(discardProjectFonts).toHaveBeenCalledExactlyOnceWith("P", ["Bad.ttf", "Bad-Bold.ttf"]);
  expect(loader.fontFiles()).toEqual(["Old.ttf", "Good.ttf"]);
  loader.deactivate();
});
