/**
 * Draws all shipped art into a folder, to be looked at: `npx tsx scripts/draw-sheets.ts folder
 * [devices] [template]...` makes devices.png, devices3d.png, and templates.html with each screenshot
 * of the templates at export size. With names it draws only what they name.
 */
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { openBrowser } from "./openBrowser.ts";
import { createStudio } from "./templates/createStudio.ts";
import { DESIGNS } from "./templates/designs.ts";
import type { TemplateDesign } from "./templates/TemplateDesign.ts";

/**
 * Ends in a slash, so template names are appended to it directly.
 */
const templates = fileURLToPath(new URL("../resources/templates/", import.meta.url));
const [folder, ...wanted] = process.argv.slice(2);
if (folder === undefined) throw new Error("Name the folder to draw into");
mkdirSync(folder, { recursive: true });

const browser = await openBrowser();
/**
 * Without names on the command line everything is wanted.
 */
const isWanted = (name: string) => wanted.length === 0 || wanted.includes(name);
if (isWanted("devices")) {
  const page = await browser.openPage();
  // The module must be loaded in the page before drawFrames and drawModels are called there.
  await page.evaluate(`import("/scripts/devicesPage.ts")`);
  const frames = await page.evaluate(() => globalThis.drawFrames());
  writeFileSync(`${folder}/devices.png`, frames);
  const models = await page.evaluate(() => globalThis.drawModels());
  writeFileSync(`${folder}/devices3d.png`, models);
}
/**
 * draw reads this constant, so it can be called only from here on, although the function itself is
 * hoisted.
 */
const studio = await createStudio(browser, templates);
const sections: string[] = [];
for (const design of DESIGNS) {
  // Each design is awaited before the next one starts, as all share one studio; the sections keep
  // the order of DESIGNS.
  if (isWanted(design.name)) sections.push(await draw(design));
}
await browser.close();
const style = "body{margin:0}div{display:flex;margin-bottom:40px}";
// The images are named without a folder, so the page finds them only while it lies beside them.
writeFileSync(`${folder}/templates.html`, `<style>${style}</style>${sections.join("")}`);

/** The markup that shows the template. */
async function draw({ name, rows }: TemplateDesign): Promise<string> {
  const documentText = readFileSync(`${templates}${name}/project.json`, "utf8");
  // The names of the files in the template's resources folder, which the studio gets along with
  // the document's text.
  const pictures = readdirSync(`${templates}${name}/resources`);
  const shown = await studio.openTemplate(name, documentText, pictures);
  const strips: string[] = [];
  for (const [row, { count }] of rows.entries()) {
    // Row 0 with a count of 2 gives the template's name followed by -0-0.jpg and -0-1.jpg; both
    // numbers count from 0, as screenshot gets them too.
    const files = Array.from({ length: count }, (_, i) => `${name}-${row}-${i}.jpg`);
    for (const [index, file] of files.entries()) {
      writeFileSync(`${folder}/${file}`, await shown.screenshot(row, index, 1));
    }
    // One div for each row, which the style lays out as a strip from left to right.
    strips.push(`<div>${files.map((file) => `<img src="${file}">`).join("")}</div>`);
  }
  console.log(name);
  return `<h1>${name}</h1>${strips.join("")}`;
}
