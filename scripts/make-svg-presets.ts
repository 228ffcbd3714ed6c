/**
 * Draws the artwork of the SVG dialog into resources/svg-presets:
 * `npx tsx scripts/make-svg-presets.ts [sheet.png]`. With a name it also lays them all on one sheet,
 * to be looked at.
 */
import { mkdirSync, writeFileSync } from "node:fs";
import { fileURLToPath } from "node:url";
import { openBrowser } from "./openBrowser.ts";
import { PRESET_FILES } from "./svg-presets/presets.ts";

const folder = fileURLToPath(new URL("../resources/svg-presets/", import.meta.url));
const [sheet] = process.argv.slice(2);

mkdirSync(folder, { recursive: true });
for (const [name, markup] of PRESET_FILES) writeFileSync(`${folder}${name}`, markup);
console.log(`${PRESET_FILES.size} presets`);

if (sheet !== undefined) {
  const browser = await openBrowser();
  const page = await browser.openPage();
  await page.setViewportSize({ width: 1260, height: 1240 });
  const figures = [...PRESET_FILES].map(
    ([name, markup]) =>
      `<figure><img src="data:image/svg+xml,${encodeURIComponent(markup)}">${name}</figure>`,
  );
  await page.setContent(
    `<style>
      body { display: grid; grid-template-columns: repeat(9, 1fr); gap: 16px; font: 11px sans-serif }
      figure { margin: 0 }
      img { width: 100% }
    </style>${figures.join("")}`,
  );
  await page.screenshot({ path: sheet });
  await browser.close();
}
