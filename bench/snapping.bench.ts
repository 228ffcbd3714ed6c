/** What a pointer move costs that snaps a dragged shape, in Chromium. */
import type { Compared } from "./support/compared.ts";
import { runInBrowser } from "./support/runInBrowser.ts";
import { tellRatio } from "./support/tell.ts";

console.log("Snapping, beside a plain look along the same lines:");
tellRatio("a move among 500 shapes", await runInBrowser<Compared>("bench/pages/snapping.ts"), 1.2);
