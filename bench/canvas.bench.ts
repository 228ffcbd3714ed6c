/** Dragging on the editor's canvas and saving a large project, in Chromium. */
import type { CanvasTimes } from "./pages/canvas.tsx";
import { runInBrowser } from "./support/runInBrowser.ts";
import { ms } from "./support/times.ts";

/**
 * About 16.7 ms, what a screen with 60 frames a second leaves for one move.
 */
const FRAME = 1000 / 60;

const times = await runInBrowser<CanvasTimes>("bench/pages/canvas.tsx");

console.log("The editor's canvas in Chromium:");
console.log(
  `  drag a shape over 10 screenshots of 50 shapes ${ms(times.move)} in 95 of 100 moves, ` +
    `${ms(times.medianMove)} in half (at most ${ms(FRAME)})`,
);
console.log(
  `  drag a stop of the gradient behind 10 of them ${ms(times.gradientMove)} in 95 of 100 moves, ` +
    `${ms(times.medianGradientMove)} in half (at most ${ms(FRAME)})`,
);
console.log(`  screenshots drawn by one move                 ${times.drawnPerMove} (at most 2)`);
console.log(
  `  opacity of 20 shapes in the same row          ${ms(times.tick)} in 95 of 100 ticks, ` +
    `${ms(times.medianTick)} in half (at most ${ms(FRAME)})`,
);
console.log(`  autosave of 1,000 shapes in 10 languages      ${ms(times.autosave)} (at most 100)`);
/**
 * Judged by the times that 95 of 100 moves or ticks keep to. The medians are printed for
 * comparison and decide nothing.
 */
const isSlow = Math.max(times.move, times.gradientMove, times.tick) > FRAME;
// One limit exceeded is enough to fail: a frame for moves and ticks, two screenshots for a move,
// 100 ms for an autosave.
process.exitCode = isSlow || times.drawnPerMove > 2 || times.autosave > 100 ? 1 : 0;
