/**
 * Makes the shipped project templates in resources/templates from the designs beside this script:
 * `npx tsx scripts/make-templates.ts [name]...`
 */
import { mkdirSync, rmSync, writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { openBrowser } from "./openBrowser.ts";
import { DESIGNS } from "./templates/designs.ts";
import { buildDocument } from "./templates/kit/buildDocument.ts";
import { createStudio } from "./templates/createStudio.ts";
import type { TemplateDesign } from "./templates/TemplateDesign.ts";

/** Four times the size at which the picker shows it. */
const PREVIEW = { width: 1064, height: 576 };

/**
 * The closing slash survives the conversion, so names are appended below without a separator.
 */
const templates = fileURLToPath(new URL("../resources/templates/", import.meta.url));
const wanted = process.argv.slice(2);

const browser = await openBrowser();
const studio = await createStudio(browser, templates);
for (const design of DESIGNS) {
  // Without arguments every design is made; with them, only those named. They are made in turn, as
  // they share one studio.
  if (wanted.length === 0 || wanted.includes(design.name)) await make(design);
}
await browser.close();

/**
 * Saves a design's pictures, project and metadata first, then opens that same project text in the
 * studio to check its texts and draw its preview, so the preview shows what was just written.
 */
async function make(design: TemplateDesign): Promise<void> {
  const folder = `${templates}${design.name}/`;
  // Clearing first takes away pictures that the design no longer has; `force` lets a template
  // through that has no folder yet.
  rmSync(`${folder}resources`, { recursive: true, force: true });
  mkdirSync(`${folder}resources`, { recursive: true });
  const pictures: string[] = [];
  for (const [name, picture] of Object.entries(design.pictures)) {
    pictures.push(`${name}.png`);
    writeFileSync(`${folder}resources/${name}.png`, await studio.drawPicture(picture));
  }

  const documentText = DocumentEncoder.projectJson(buildDocument(design));
  writeFileSync(`${folder}project.json`, documentText);
  const metadata = { includeInReleaseBuild: true, category: design.category };
  writeFileSync(`${folder}template.json`, `${JSON.stringify(metadata, null, 2)}\n`);

  const shown = await studio.openTemplate(design.name, documentText, pictures);
  // Text problems are only reported: the preview is written all the same, and the run goes on.
  for (const problem of await shown.textProblems()) {
    console.warn(`${design.name}: ${problem}`);
  }
  writeFileSync(
    `${folder}preview.png`,
    await shown.preview(design.preview, PREVIEW.width, PREVIEW.height),
  );
  console.log(`${design.name}: ${pictures.length} pictures`);
}
