/** Showing a row of 1,000 texts in another language, and fitting a translation, in Chromium. */
import type { LanguageTimes } from "./pages/languages.ts";
import { runInBrowser } from "./support/runInBrowser.ts";
import { tellRatio } from "./support/tell.ts";

const { first, again, fitted } = await runInBrowser<LanguageTimes>("bench/pages/languages.ts");

console.log("1,000 texts in another language:");
tellRatio("for the first time, beside changed copies", first, 1.8);
tellRatio("with one of them moved, beside look-ups", again, 1.6);
console.log("A long translation:");
tellRatio("fitted, beside setting it in ten sizes", fitted, 2);
