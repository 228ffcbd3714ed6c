/** Drawing 3D devices again in the same pose, which must render nothing. */
import type { Devices3dMeasurement } from "./pages/devices3d.ts";
import { runInBrowser } from "./support/runInBrowser.ts";

const { devices, firstDraw, secondDraw } = await runInBrowser<Devices3dMeasurement>(
  "bench/pages/devices3d.ts",
);

console.log(`A canvas with ${devices} 3D devices:`);
console.log(`  first draw   ${firstDraw.toFixed(1)} ms`);
console.log(`  second draw  ${secondDraw.toFixed(1)} ms`);
