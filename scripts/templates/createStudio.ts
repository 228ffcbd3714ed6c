/*
 * Draws the mock-up screens as PNG files and opens template documents for text checks, screenshots
 * and previews. A mock-up is laid out as HTML on the easel page, captured, turned into plain
 * pixels by the renderer page and packed again by encodePng. The renderer needs its route and
 * page.ts in place first, since drawing and opening both call functions on its globalThis. Calls
 * share the two pages, so drawings have to be awaited one after another.
 */
import { createHash } from "node:crypto";
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { inflateSync } from "node:zlib";
import { encodePng } from "../encodePng.ts";
import type { ModuleBrowser } from "../openBrowser.ts";
import { fontRules, FONTS_FOLDER } from "./kit/fonts.ts";
import type { Picture } from "./kit/screens.ts";
import type { PreviewDesign } from "./TemplateDesign.ts";

interface Studio {
  /** The PNG file of a mock-up. */
  drawPicture(picture: Picture): Promise<Buffer>;
  openTemplate(
    name: string,
    documentText: string,
    pictures: readonly string[],
  ): Promise<ShownTemplate>;
}

interface ShownTemplate {
  textProblems(): Promise<string[]>;
  /** A JPEG file. */
  screenshot(row: number, index: number, scale: number): Promise<Uint8Array>;
  /** A PNG file. */
  preview(design: PreviewDesign, width: number, height: number): Promise<Buffer>;
}

const STYLE = readFileSync(new URL("./pictures.css", import.meta.url), "utf8");

/** Finding the smallest file takes longest, so that unchanged mock-ups are taken from here. */
const CACHE = fileURLToPath(
  new URL("../../node_modules/.cache/template-pictures/", import.meta.url),
);

/** Two pages: one lays out the mock-ups, the other draws documents as the application does. */
export async function createStudio(browser: ModuleBrowser, templates: string): Promise<Studio> {
  const easel = await browser.openPage();
  const renderer = await browser.openPage();
  // The files that the application's host serves.
  await renderer.route("**/zt-project/**", (route) => {
    // The last two parts of the address are the template and the file. A font comes from the
    // shared folder, whichever template asks for it.
    const [, name = "", file = ""] = /zt-project\/([^/]+)\/([^/]+)$/.exec(route.request().url())!;
    const folder = file.endsWith(".ttf") ? FONTS_FOLDER : `${templates}${name}/resources/`;
    return route.fulfill({ path: folder + decodeURIComponent(file) });
  });
  await renderer.evaluate(`import("/scripts/templates/page.ts")`);

  return {
    async drawPicture({ width, height, scale, markup }) {
      // The viewport takes whole pixels: 1512 by 982 at a scale of 1.1 gives 1663 by 1080.
      const size = { width: Math.round(width * scale), height: Math.round(height * scale) };
      const content = `<style>${fontRules(markup)}${STYLE} body { zoom: ${scale}; width: ${width}px; height: ${height}px; }</style>${markup}`;
      // The key covers markup, styles, font rules and size, so a change to one of them draws anew.
      // A change to encodePng alone does not alter the key: empty the folder then.
      const cached = `${CACHE}${createHash("sha256").update(content).digest("hex")}.png`;
      if (existsSync(cached)) return readFileSync(cached);

      await easel.setViewportSize(size);
      await easel.setContent(content);
      // Without this wait the capture could show fallback letters.
      await easel.evaluate(() => document.fonts.ready);
      const file = await easel.screenshot({ type: "png" });
      const address = `data:image/png;base64,${file.toString("base64")}`;
      const deflated = await renderer.evaluate((png) => globalThis.pixelsOf(png), address);
      const smallest = encodePng(inflateSync(deflated), size.width, size.height);
      mkdirSync(CACHE, { recursive: true });
      writeFileSync(cached, smallest);
      return smallest;
    },

    async openTemplate(name, documentText, pictures) {
      const fonts = readdirSync(FONTS_FOLDER).filter((fileName) => fileName.endsWith(".ttf"));
      await renderer.evaluate(([id, text, names]) => globalThis.openTemplate(id, text, names), [
        name,
        documentText,
        [...pictures, ...fonts],
      ] as const);
      // These methods carry no name and act on whatever globalThis.template holds when they are
      // called, so finish with one template before opening the next.
      return {
        textProblems: () => renderer.evaluate(() => globalThis.template.textProblems()),
        screenshot: (...view) =>
          renderer.evaluate((values) => globalThis.template.screenshot(...values), view),
        async preview(design, width, height) {
          const deflated = await renderer.evaluate(
            (values) => globalThis.template.preview(...values),
            [design, width, height] as const,
          );
          return encodePng(inflateSync(deflated), width, height);
        },
      };
    },
  };
}
