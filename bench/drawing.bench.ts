/** Drawing and fitting text in Chromium. */
import type { DrawingTimes } from "./pages/drawing.ts";
import { runInBrowser } from "./support/runInBrowser.ts";
import { ms } from "./support/times.ts";

const times = await runInBrowser<DrawingTimes>("bench/pages/drawing.ts");
const shadowRatio = times.shadowOnLargeSurface / times.shadowOnSmallSurface;

console.log("Drawing in Chromium:");
console.log(`  ten plain shapes at display size      ${ms(times.plainScreenshot)} (at most 8)`);
console.log(`  shrink 1,000 characters to fit        ${ms(times.shrinkToFit)} (at most 16)`);
console.log(
  `  a shadowed shape on a full screenshot ${ms(times.shadowOnLargeSurface)}, ` +
    `${shadowRatio.toFixed(2)} times one on a surface of its size (at most 1.5)`,
);
process.exitCode = times.plainScreenshot > 8 || times.shrinkToFit > 16 || shadowRatio > 1.5 ? 1 : 0;
