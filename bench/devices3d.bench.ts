/** Posing a 3D device at the size of files, beside the 3D library alone with the same model. */
import type { Devices3dTimes } from "./pages/devices3d.ts";
import { runInBrowser } from "./support/runInBrowser.ts";
import { ms } from "./support/times.ts";

/** Files take 1.5 times as many pixels each way, so that slanted edges stay sharp. */
const POSED_LIMIT = 3;
/** A pose that was rendered before is only copied. */
const AGAIN_LIMIT = 0.1;

const { plain, posed, again } = await runInBrowser<Devices3dTimes>("bench/pages/devices3d.ts");
const compared = (time: number, limit: number): string =>
  `${ms(time)}, ${(time / plain).toFixed(2)} times that (at most ${limit})`;

console.log("A 3D device on a screenshot:");
console.log(`  the 3D library alone  ${ms(plain)}`);
console.log(`  in a new pose         ${compared(posed, POSED_LIMIT)}`);
console.log(`  in the same pose      ${compared(again, AGAIN_LIMIT)}`);
process.exitCode = posed > POSED_LIMIT * plain || again > AGAIN_LIMIT * plain ? 1 : 0;
