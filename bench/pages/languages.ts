/*
 * Times how a row of 1,000 texts is resolved into German, and how a translation is fitted into its
 * box. Each task runs beside a baseline that does only the unavoidable part of the work. Whether a
 * shape is the same record as before matters throughout: one test changes a single record, another
 * replaces them all.
 */
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { TextAutoFit } from "#domain/localization/translations/TextAutoFit.ts";
import { measureText } from "#render/text/measureText.ts";
import { makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { type Compared, compared } from "../support/compared.ts";

export interface LanguageTimes {
  /** A row shown in a language for the first time, beside changed copies that its shapes keep. */
  readonly first: Compared;
  /** The row shown again with one shape moved, beside looking up what each shape gave before. */
  readonly again: Compared;
  /** A translation fitted into a box that grows for it, beside setting it in ten sizes. */
  readonly fitted: Compared;
}

const SHAPES = 1000;
const ROUNDS = 100;
/**
 * The scales 1, 0.95, 0.9 and so on down to 0.55.
 */
const TEN_SIZES = Array.from({ length: 10 }, (_, index) => 1 - index / 20);

export async function measure(): Promise<LanguageTimes> {
  const german = Object.fromEntries(
    Array.from({ length: SHAPES }, (_, index) => [
      `shape ${index}`,
      { text: `Text ${index} auf Deutsch`, offsetX: 10, fontSize: 40 },
    ]),
  );
  const state = makeLocaleState(["en", "de"], { de: german });
  const row = makeRow({
    shapes: Object.keys(german).map((id, x) => makeShape({ id, type: "text", text: id, x })),
  });

  const shown = LocaleService.resolveRow(row, "de", state).shapes;
  // Pairs each shape with its result by position, so resolveRow must keep the order. The keys are
  // the records themselves, not their ids.
  const known = new Map(row.shapes.map((shape, index) => [shape, shown[index]]));
  const again = await compared(
    ROUNDS,
    (x) => {
      const moved = { ...row.shapes[0]!, x };
      LocaleService.resolveRow({ ...row, shapes: row.shapes.with(0, moved) }, "de", state);
    },
    (x) => {
      const moved = { ...row.shapes[0]!, x };
      // 999 shapes are found; the moved one is a new record, so it misses and stands for itself.
      row.shapes.with(0, moved).map((shape) => known.get(shape) ?? moved);
    },
  );

  // Holds its keys weakly, so the copies of earlier rounds can be freed.
  const kept = new WeakMap();
  // Copies keep their ids, so translations still match, but nothing remembered for the old records
  // applies. Both sides make these copies, which evens out their cost.
  const unseen = () => row.shapes.map((shape) => ({ ...shape }));
  const first = await compared(
    ROUNDS,
    () => LocaleService.resolveRow({ ...row, shapes: unseen() }, "de", state),
    () =>
      unseen().map((shape) => {
        const { text, offsetX, fontSize } = german[shape.id]!;
        const copy = { ...shape, text, x: shape.x + offsetX, fontSize };
        kept.set(shape, copy);
        return copy;
      }),
  );
  return { first, again, fitted: await measureFit() };
}

function measureFit(): Promise<Compared> {
  const box = makeShape({ id: "box", type: "text", text: "Plan", y: 900, width: 500, height: 90 });
  const row = makeRow({ shapes: [box] });
  // The round's number makes the text a different one for each round.
  const text = (round: number) => `Planen Sie jede Reise mit ${round} Freunden und der Familie`;
  return compared(
    ROUNDS,
    (round) => {
      const state = makeLocaleState(["en", "de"], { de: { box: { text: text(round) } } });
      TextAutoFit.fit(box, "de", row, state, measureText);
    },
    (round) => {
      const translated = { ...box, text: text(round) };
      for (const scale of TEN_SIZES) measureText(translated, scale);
    },
  );
}
