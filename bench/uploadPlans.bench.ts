/** Planning an App Store upload of 20 rows in 40 languages, in Chromium. */
import type { UploadPlanTimes } from "./pages/uploadPlans.ts";
import { runInBrowser } from "./support/runInBrowser.ts";
import { tellRatio } from "./support/tell.ts";

const { planned, checked } = await runInBrowser<UploadPlanTimes>("bench/pages/uploadPlans.ts");

console.log("The plan of 20 rows in 40 languages:");
tellRatio("made anew, beside a copy", planned, 4.5);
tellRatio("checked, beside a table of its places", checked, 5.5);
