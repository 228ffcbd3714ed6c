/** Opening and filling in the translations of 300 texts in 40 languages, in Chromium. */
import type { TranslationTimes } from "./pages/translations.tsx";
import { runInBrowser } from "./support/runInBrowser.ts";
import { ms } from "./support/times.ts";

const OPEN_LIMIT = 200;
/** What one hardly notices between two keystrokes. */
const PAUSE_LIMIT = 100;

const times = await runInBrowser<TranslationTimes>("bench/pages/translations.tsx");

console.log("The table of 300 texts in 40 languages, in Chromium:");
console.log(`  open it                             ${ms(times.open)} (at most ${OPEN_LIMIT})`);
console.log(`  yardstick: the same as a bare table ${ms(times.bareTable)}`);
console.log(`  show a typed letter                 ${ms(times.keystroke)}`);
console.log(`  yardstick: the same in a bare field ${ms(times.bareKeystroke)}`);
console.log(`  longest pause after a typed word    ${ms(times.pause)} (at most ${PAUSE_LIMIT})`);
if (times.open > OPEN_LIMIT || times.pause > PAUSE_LIMIT) process.exitCode = 1;
