/** Drawing and fitting text in Chromium. */
import type { DrawingTimes } from "./pages/drawing.ts";
import { runInBrowser } from "./support/runInBrowser.ts";
import { tellGrowth, tellRatio } from "./support/tell.ts";

const times = await runInBrowser<DrawingTimes>("bench/pages/drawing.ts");

console.log("Drawing in Chromium:");
// The limit is a multiple of the yardstick: twice the time of the bare calls is still accepted.
tellRatio("ten plain shapes, beside bare calls", times.plainScreenshot, 2);
tellRatio("1,000 characters shrunk, beside measuring", times.shrinkToFit, 1.6);
tellRatio("a shadow, beside a bare one", times.shadow, 1.5);
// Here a text is held against one a quarter as long, so it shows how the time grows with the
// length.
tellGrowth("a key of 16,000 letters, beside 4,000", times.pastedKey);
tellGrowth("a Chinese text as long, beside a quarter", times.chineseText);
