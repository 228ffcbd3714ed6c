/** Reading, writing and comparing a large document, in Chromium. */
import type { DocumentTimes } from "./pages/document.ts";
import { runInBrowser } from "./support/runInBrowser.ts";
import { tellRatio } from "./support/tell.ts";

const { read, written, equality } = await runInBrowser<DocumentTimes>("bench/pages/document.ts");

console.log("A document of 20,000 shapes, 3.9 MB:");
// The last number is the limit as a multiple of the yardstick: reading may take 4.5 times as long
// as JSON.parse alone.
tellRatio("read, beside JSON.parse", read, 4.5);
tellRatio("written, beside JSON.stringify", written, 3.5);
tellRatio("compared after an edit, beside a plain look", equality, 1);
