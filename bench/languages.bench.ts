/**
 * How long a row of 1,000 translated shapes takes to be shown in a language again when nothing
 * changed, beside laying the same translations over the shapes anew, which every paint would cost
 * without the results that are kept.
 */
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { applyOverride } from "#domain/localization/overrideEntry.ts";
import { makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { meanTime } from "./support/times.ts";

const LIMIT_MS = 1;
const SHAPES = 1000;
const ROUNDS = 500;

const shapes = Array.from({ length: SHAPES }, (_, index) =>
  makeShape({ type: "text", text: `Text ${index}`, x: index }),
);
const row = makeRow({ shapes });
const german = Object.fromEntries(
  shapes.map(({ id, text }) => [id, { text: `${text} auf Deutsch`, offsetX: 10, fontSize: 40 }]),
);
const state = makeLocaleState(["en", "de"], { de: german });

const shown = LocaleService.resolveRow(row, "de", state).shapes;
const again = LocaleService.resolveRow(row, "de", state).shapes;
const areSame = again.every((shape, index) => shape === shown[index] && shape !== shapes[index]);

const resolving = meanTime(ROUNDS, () => LocaleService.resolveRow(row, "de", state));
const applying = meanTime(ROUNDS, () =>
  shapes.map((shape) => applyOverride(shape, german[shape.id], german[shape.id])),
);

console.log(`${SHAPES} shapes shown again: ${resolving.toFixed(4)} ms (limit ${LIMIT_MS} ms)`);
console.log(`the same records as before: ${areSame ? "yes" : "no"}`);
console.log(`yardstick, translations laid over anew: ${applying.toFixed(4)} ms`);
if (!areSame || resolving >= LIMIT_MS) process.exitCode = 1;
