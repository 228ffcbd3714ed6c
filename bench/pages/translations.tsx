/** What the table of a project's translations costs the page, in milliseconds. */
import { type ReactElement, useState } from "react";
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { openEditor } from "#test/editor/openEditor.tsx";
import { useEditor } from "#page/features/editor/EditorContext.ts";
import { TranslationTableDialog } from "#page/features/editor/translations/TranslationTableDialog.tsx";
import "#page/ui/base.css";
import { median } from "../support/times.ts";

export interface TranslationTimes {
  /** Like the bare table's, of the round that was disturbed the least. */
  readonly open: number;
  /** All texts as a bare table of the browser. */
  readonly bareTable: number;
  readonly keystroke: number;
  /** The same in a bare text field of the page. */
  readonly bareKeystroke: number;
  /** The longest time for which the page doesn't answer while a text is typed and taken in. */
  readonly pause: number;
}

const ROWS = 10;
const TEXTS_PER_ROW = 30;
const CODES = ["en", ...Array.from({ length: 39 }, (_, index) => `language ${index}`)];
const ROUNDS = 7;
const WORD = "quickly ";

const rows = Array.from({ length: ROWS }, (_, row) =>
  makeRow({
    id: `row ${row}`,
    templateCount: 10,
    shapes: Array.from({ length: TEXTS_PER_ROW }, (_, index) =>
      makeShape({
        id: `text ${row}.${index}`,
        type: "text",
        text: `Plan trip ${index} in a few quiet minutes`,
        x: (index % 10) * 1000,
        y: Math.floor(index / 10) * 500,
        width: 800,
        height: 300,
        fontSize: 80,
      }),
    ),
  }),
);
const texts = rows.flatMap(({ shapes }) => shapes);
const overrides = Object.fromEntries(
  CODES.slice(1).map((code) => [
    code,
    Object.fromEntries(texts.map(({ id, text }) => [id, { text: `${code}: ${text}` }])),
  ]),
);

const painted = async (): Promise<void> => {
  // The frame that shows it, and the one after, which begins once that is done.
  for (let frame = 0; frame < 2; frame++) await new Promise(requestAnimationFrame);
};

export async function measure(): Promise<TranslationTimes> {
  let setIsOpen = (_: boolean): void => {};
  function Panel(): ReactElement | null {
    const [isOpen, set] = useState(false);
    const { store } = useEditor();
    setIsOpen = set;
    return isOpen ? (
      <TranslationTableDialog store={store} loader={editor.loader} onClose={() => set(false)} />
    ) : null;
  }
  const project = makeDocument(rows, makeLocaleState(CODES, overrides));
  const editor = openEditor(project, { panel: <Panel /> });
  const page = document.createElement("div");
  document.body.append(page);
  flushSync(() => createRoot(page).render(editor.element));
  await longestPause(1000);

  const opened: number[] = [];
  const bare: number[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const start = performance.now();
    flushSync(() => setIsOpen(true));
    await painted();
    opened.push(performance.now() - start);
    flushSync(() => setIsOpen(false));
    await longestPause(300);
    bare.push(await bareTable());
  }

  flushSync(() => setIsOpen(true));
  // Until the first look for texts that don't fit has ended.
  await longestPause(3000);
  document.querySelectorAll<HTMLElement>("[role=cell] button")[1]!.click();
  const keystrokes: number[] = [];
  let pause = 0;
  for (let word = 0; word < 10; word++) {
    keystrokes.push(...(await typeWord()));
    // A short halt, in which the project takes in the text.
    pause = Math.max(pause, await longestPause(600));
  }
  const stored = editor.store.getState().document.localeState?.overrides[CODES[1]!];
  if (!stored?.[texts[0]!.id]?.text?.endsWith(WORD)) throw new Error("The typed text isn't kept");
  flushSync(() => setIsOpen(false));

  const field = document.createElement("textarea");
  document.body.append(field);
  field.focus();
  const bareKeystrokes: number[] = [];
  for (let word = 0; word < 10; word++) bareKeystrokes.push(...(await typeWord()));
  return {
    open: Math.min(...opened),
    bareTable: Math.min(...bare),
    keystroke: median(keystrokes),
    bareKeystroke: median(bareKeystrokes),
    pause,
  };
}

/** Types into the field with the focus; how long each letter took to be shown. */
async function typeWord(): Promise<readonly number[]> {
  const times: number[] = [];
  for (const letter of WORD) {
    const start = performance.now();
    document.execCommand("insertText", false, letter);
    await painted();
    times.push(performance.now() - start);
  }
  return times;
}

async function bareTable(): Promise<number> {
  const start = performance.now();
  const table = document.createElement("table");
  for (const { id, text } of texts) {
    const line = table.insertRow();
    line.insertCell().textContent = text ?? "";
    for (const entries of Object.values(overrides)) {
      line.insertCell().textContent = entries[id]?.text ?? "";
    }
  }
  document.body.append(table);
  await painted();
  const time = performance.now() - start;
  table.remove();
  return time;
}

async function longestPause(duration: number): Promise<number> {
  let longest = 0;
  let last = performance.now();
  for (const end = last + duration; last < end;) {
    await new Promise((resolve) => setTimeout(resolve));
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
  }
  return longest;
}
