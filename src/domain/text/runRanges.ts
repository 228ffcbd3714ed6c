/** What typing and formatting in a range do to a list of runs. */
import type { RichTextRun, RichTextStyle, TextRange } from "./RichTextRun.ts";
import { sameStyle } from "./runStyles.ts";

/** The runs without empty ones, and with neighbours of one style joined. */
function normalized(runs: readonly RichTextRun[]): readonly RichTextRun[] {
  const merged: RichTextRun[] = [];
  for (const run of runs) {
    if (run.text === "") continue;
    const previous = merged.at(-1);
    if (previous && sameStyle(previous, run)) {
      merged[merged.length - 1] = { ...previous, text: previous.text + run.text };
    } else {
      merged.push(run);
    }
  }
  return merged;
}

/** The range replaced by a text in the given style. */
export function replacing(
  runs: readonly RichTextRun[],
  range: TextRange,
  text: string,
  style: RichTextStyle,
): readonly RichTextRun[] {
  const placed = placedRuns(runs);
  return normalized([
    ...placed.map(({ run, start }) => cut(run, 0, range.start - start)),
    { ...style, text },
    ...placed.map(({ run, start }) => cut(run, range.end - start)),
  ]);
}

/** Every stretch of the range with the fields that `edit` gives for its run. */
export function styling(
  runs: readonly RichTextRun[],
  range: TextRange,
  edit: (run: RichTextRun) => RichTextStyle,
): readonly RichTextRun[] {
  return normalized(
    placedRuns(runs).flatMap(({ run, start }) => {
      const from = range.start - start;
      const to = range.end - start;
      const selected = cut(run, from, to);
      if (selected.text === "") return [run];
      return [cut(run, 0, from), { ...selected, ...edit(run), text: selected.text }, cut(run, to)];
    }),
  );
}

/** The style that typing at the range takes; none in an empty text. */
export function styleAt(runs: readonly RichTextRun[], range: TextRange): RichTextStyle | undefined {
  const text = runs.map((run) => run.text).join("");
  let location = Math.min(range.start, text.length);
  const continuesCharacter =
    range.start === range.end && location > 0 && text[location - 1] !== "\n";
  if (continuesCharacter) location -= 1;
  location = Math.min(location, text.length - 1);

  const placed = placedRuns(runs).find(
    ({ run, start }) => location >= start && location < start + run.text.length,
  );
  if (!placed) return undefined;
  const { text: _characters, ...style } = placed.run;
  return style;
}

function placedRuns(
  runs: readonly RichTextRun[],
): readonly { readonly run: RichTextRun; readonly start: number }[] {
  let end = 0;
  return runs.map((run) => {
    const start = end;
    end += run.text.length;
    return { run, start };
  });
}

/** The run's characters from one offset inside it to another; offsets outside it are its ends. */
function cut(run: RichTextRun, start: number, end = run.text.length): RichTextRun {
  return { ...run, text: run.text.slice(Math.max(start, 0), Math.max(end, 0)) };
}
