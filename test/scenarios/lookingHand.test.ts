/** A user who looks: whatever he has done, the project shows the same when it is opened again. */
import { writeFile } from "node:fs/promises";
import path from "node:path";
import type { Locator, Page } from "playwright";
import { expect, onTestFinished, test } from "vitest";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { createProject } from "#host/library/projects.ts";
import { createRandom } from "../createRandom.ts";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "../documents.ts";
import { isWine } from "../isWine.ts";
import { temporaryFolder } from "../temporaryFolder.ts";
import { dropFile, middleOf, writeCapture, writePhoto } from "./captures.ts";
import { startApplication } from "./startApplication.ts";

/**
 * More hands, from another one on: `HANDS=200 FIRST_HAND=1000`. The folder `LOOKS` gets what they saw.
 * The fourth begins with a capture on each phone.
 */
const HANDS = Number(process.env["HANDS"] ?? 1);
const FIRST = Number(process.env["FIRST_HAND"] ?? 4);
const LOOKS = process.env["LOOKS"];

/** A 3D phone, two flat ones and an empty screenshot. */
const PHONES = ["iphone17promaxmodel-default-portrait", "iphone17-black-portrait", undefined];
const shapes = PHONES.flatMap((deviceFrameId, index) => {
  const common = { x: index * 500 + 100, width: 300, colorData: CodableColor.black };
  return [
    makeShape({ ...common, type: "device", y: 300, height: 620, deviceFrameId }),
    makeShape({ ...common, type: "text", y: 50, height: 200, text: "Title" }),
  ];
});
const ROW = makeRow({ templateWidth: 500, templateHeight: 1000, templateCount: 4, shapes });

const OFFERS = "[role=menu] [role^=menuitem], [role$=dialog] :is(button, input, [role=radio])";
/** They hide the row, move it out of view or write files. */
const LEFT_ALONE = /Collapse|Preview|Save|PNG|Export|Explorer| row/i;

test.for(Array.from({ length: HANDS }, (_, index) => FIRST + index))(
  "the canvas shows what the project shows when it is opened again (%i)",
  async (seed, { skip }) => {
    skip(isWine, "no file can be dropped");
    const folder = await temporaryFolder();
    const text = DocumentEncoder.projectJson(makeDocument([ROW], makeLocaleState(["en", "de"])));
    await createProject(path.join(folder, "data"), "Trips", text);
    const { page, dispose } = await startApplication({ userFolder: folder });
    onTestFinished(dispose);
    const { keyboard, mouse } = page;
    // Out of view a screenshot keeps its old picture.
    await page.setViewportSize({ width: 2600, height: 1000 });
    const files = [await writeCapture(page, folder), await writePhoto(page, folder)];
    // One for folders refuses it.
    page.on("filechooser", (chooser) => void chooser.setFiles(files[0]!).catch(() => undefined));

    const random = createRandom(seed * 7919);
    for (let index = 0; index < 5; index++) random();
    const log: string[] = [];
    const pick = <Item>(items: readonly Item[]): Item => {
      const item = items[Math.floor(random() * items.length)]!;
      if (typeof item !== "object") log.push(String(item));
      return item;
    };
    const screenshots = page.locator("[data-row-id] canvas");
    const anyScreenshot = async () =>
      screenshots.nth(pick([0, ...(await screenshots.all()).keys()]));
    const click = async (options?: Parameters<typeof mouse.click>[2]) => {
      const { x, y } = await middleOf(await anyScreenshot());
      await mouse.click(x, pick(["phone", "title"]) === "phone" ? y : y - 190, options);
    };
    /** Presses one of the controls, and one in each menu or panel that this opens. */
    const choose = async (controls: Locator) => {
      for (let offers = controls, depth = 0; depth < 4; depth++, offers = page.locator(OFFERS)) {
        const [first, ...others] = await offers.filter({ visible: true }).all();
        if (!first) return;
        const control = pick([first, ...others]);
        const name = await control.evaluate((element) => element.ariaLabel ?? element.textContent);
        if (LEFT_ALONE.test(name)) return;
        log.push(`“${name}”`);
        const { x, y } = await middleOf(control);
        await mouse.click(x, y);
        await keyboard.press("ArrowUp");
      }
    };
    const acts: Record<string, () => Promise<void>> = {
      drop: async () => dropFile(page, pick(files), await anyScreenshot()),
      press: () => keyboard.press(pick(["Control+z", "Control+Shift+z", "Control+BracketRight"])),
      edit: () => click().then(() => keyboard.press(pick(["Control+d", "Delete", "ArrowRight"]))),
      change: () => click().then(() => choose(page.getByRole("region").locator("button, input"))),
      menu: () => click({ button: "right" }).then(() => choose(page.locator(OFFERS))),
      write: () => click({ clickCount: 2 }).then(() => keyboard.type(`Word ${log.length}`)),
      languages: () => choose(page.getByRole("button", { name: "Language options" })),
    };

    const open = () => page.getByRole("button", { name: /^Trips/ }).click();
    await open();
    await screenshots.first().waitFor();
    for (let count = 1; count <= 12; count++) {
      await acts[pick(["drop", "drop", ...Object.keys(acts)])]!();
      for (let times = 0; times < 4; times++) await keyboard.press("Escape");
      if (count % 4 > 0) continue;
      let seen = "";
      // It is at rest when nothing has moved for a second.
      for (let still = 0; still < 5; await page.waitForTimeout(200)) {
        const { picture } = await look(page, `${seed} before`);
        still = picture === seen ? still + 1 : 0;
        seen = picture;
      }
      await page.getByRole("button", { name: "Projects" }).click();
      await open();
      const difference = async () => (await look(page, `${seed} after`, seen)).difference;
      await expect.poll(difference, { message: `Hand ${seed}: ${log.join(" ")}` }).toBeLessThan(10);
    }
  },
);

/** The row's screenshots side by side, and how much plainly differs from what was seen before. */
async function look(page: Page, name: string, before?: string) {
  const canvases = page.locator("[data-row-id] canvas");
  const seen = await canvases.evaluateAll(async (screenshots: HTMLCanvasElement[], other) => {
    const { width, height } = screenshots[0]!.getBoundingClientRect();
    const row = document.createElement("canvas");
    Object.assign(row, { width: width * screenshots.length, height });
    const context = row.getContext("2d")!;
    for (const [index, screenshot] of screenshots.entries()) {
      // One that has just come isn't drawn yet.
      if (screenshot.width === 0) continue;
      // It has room for more than it shows.
      context.drawImage(screenshot, 0, 0, width, height, index * width, 0, width, height);
    }
    const picture = row.toDataURL();
    const image = Object.assign(new Image(), { src: other ?? picture });
    await image.decode();
    context.globalCompositeOperation = "difference";
    context.drawImage(image, 0, 0);
    const { data } = context.getImageData(0, 0, row.width, height);
    const difference = data.filter((value, at) => at % 4 < 3 && value > 24).length;
    return { picture, difference };
  }, before);
  const png = seen.picture.replace(/.*,/, "");
  if (LOOKS) await writeFile(path.join(LOOKS, `${name}.png`), png, "base64");
  return seen;
}
