/** Opening and filling in the translations of 300 texts in 40 languages, in Chromium. */
import type { TranslationTimes } from "./pages/translations.tsx";
import { runInBrowser } from "./support/runInBrowser.ts";
import { tell, tellRatio } from "./support/tell.ts";
import { ms } from "./support/times.ts";

/** What one hardly notices between two keystrokes. */
const PAUSE_LIMIT = 100;

const { open, bareTable, keystroke, bareKeystroke, pause } = await runInBrowser<TranslationTimes>(
  "bench/pages/translations.tsx",
);

console.log("The table of 300 texts in 40 languages, in Chromium:");
tellRatio("opened, beside a bare table", { time: open, yardstick: bareTable }, 0.25);
tell("a typed letter shown", `${ms(keystroke)}, in a bare field ${ms(bareKeystroke)}`);
tell(
  "longest pause after a typed word",
  `${ms(pause)} (at most ${PAUSE_LIMIT})`,
  pause <= PAUSE_LIMIT,
);
