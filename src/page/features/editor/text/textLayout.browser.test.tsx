import { expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { RichText } from "#domain/text/RichText.ts";
import { EditorZoom } from "#page/settings/editorZoom.ts";
import { layout } from "#render/text/layout.ts";
import { measurer, textEditorStyle } from "#render/text/measureText.ts";
import { setText } from "#render/text/setText.ts";
import { textStyle } from "#render/text/textStyle.ts";
import { field, openText, paste } from "#test/editor/openText.tsx";
import { inputMethod } from "#test/editor/realInput.ts";
import { buildFont } from "#test/fonts/buildFont.ts";
import { placeSelection } from "./fieldText.ts";

const { keyboard } = userEvent;
const press = (name: string) => page.getByRole("button", { name, exact: true }).click();

/** The letter's left edge in the window. */
const placeOf = (offset: number): number => letterAt(offset).left;

function letterAt(offset: number): DOMRect {
  placeSelection(field.element() as HTMLElement, { start: offset, end: offset + 1 });
  return document.getSelection()!.getRangeAt(0).getBoundingClientRect();
}

test("a paragraph reads in the direction of its letters, as it is drawn", async () => {
  await openText("\u05E9\u05DC\u05D5\u05DD!");
  expect(placeOf(4)).toBeLessThan(placeOf(3));
});

test("a Latin name turns no paragraph of a right-to-left language, also while it is typed", async () => {
  const { store } = await openText("-5%\nApp \u05E9\u05DC", {}, "he");
  await keyboard("{Control>}{End}{/Control}!");
  expect(store.getState().textEdit?.draft).toBe("-5%\nApp \u05E9\u05DC!");
  const places = ["!", "\u05DC", "A"].map((letter) =>
    placeOf(field.element().textContent.indexOf(letter)),
  );
  expect(places).toEqual(places.toSorted((a, b) => a - b));
  expect(placeOf(0)).toBeLessThan(placeOf(1));
});

test.for([
  ["tr", "indirim", "\u0130ND\u0130R\u0130M"],
  [
    "en",
    "\u039A\u03B1\u03BB\u03AC \u03B4\u03B9\u03AC",
    "\u039A\u0391\u039B\u0391 \u0394\u0399\u0391",
  ],
])("capitals in %s are typed as they are drawn", async ([language, typed, seen]) => {
  await openText(typed!, { uppercase: true }, language);
  expect((field.element() as HTMLElement).innerText.trim()).toBe(seen);
});

test.for([
  [`\u05E9\u05DC${"long".repeat(12)}`, 9, 40],
  ["Maps Pro \u05EA\u05DB\u05E0\u05E0\u05D5 \u05D0\u05EA", 7, 10],
] as const)("typing over lines of %s replaces them whole", async ([content, start, end]) => {
  const { store } = await openText(content, { width: 200, fontSize: 30 }, "he");
  placeSelection(field.element() as HTMLElement, { start, end });
  await keyboard("x");
  expect(store.getState().textEdit?.draft).toBe(`${content.slice(0, start)}x${content.slice(end)}`);
});

test("words deleted between two writing directions are gone from the text, too", async () => {
  const { store } = await openText(`\u05D0 ${"A-B ".repeat(12)}`, { width: 220, fontSize: 30 });
  const element = field.element() as HTMLElement;
  for (let start = 46; start > 2; start -= 4) {
    const { length } = element.textContent;
    placeSelection(element, { start, end: start });
    await keyboard("{Control>}{Backspace}{/Control}");
    expect(element.textContent.length).toBeLessThan(length);
    expect(store.getState().textEdit?.draft).toBe(element.textContent);
  }
});

test("words of which the page deletes silently are gone from the text, too", async () => {
  const content =
    "Maps Pro \u05EA\u05DB\u05E0\u05E0\u05D5 \u05D0\u05EA \u05D1-5 \u05D4\u05D8\u05D9\u05D5\u05DC App";
  const { store } = await openText(content, { width: 220, fontSize: 30 }, "he");
  for (const start of [29, 18, 17, 16]) {
    placeSelection(field.element() as HTMLElement, { start, end: start });
    await keyboard("{Control>}{Backspace}{/Control}");
    expect(store.getState().textEdit?.draft).toBe(field.element().textContent);
  }
});

test("the caret is as wide at every zoom, and stays on the line that it was sent along", async () => {
  EditorZoom.set(0.25);
  await openText("\u6BCE\u65E5\u306E\u4E88\u5B9A\u3092\u3072\u3068\u3064\u306E\u5834\u6240\u3067", {
    width: 200,
    textVerticalAlign: "top",
  });
  const caret = () => document.querySelector("[class*=caret]")!.getBoundingClientRect();
  await keyboard("{Control>}{Home}{/Control}");
  const { x, y, width } = caret();
  expect(width).toBeCloseTo(2);
  await keyboard("{End}");
  await expect.poll(() => caret().x).toBeGreaterThan(x + 20);
  expect(caret().y).toBeCloseTo(y);
  await keyboard("{Home}");
  await expect.poll(() => caret().x).toBeCloseTo(x);
  await keyboard("{Enter}{Enter}{ArrowUp}");
  await expect.poll(() => caret().y).toBeGreaterThan(y + 5);
  EditorZoom.reset();
  const bar = page.getByLabelText("Text formatting").element();
  const gap = () =>
    field.element().getBoundingClientRect().top - bar.getBoundingClientRect().bottom;
  await expect.poll(gap).toBeCloseTo(8);
});

test.for([
  ["\u05E9\u05E9{Backspace}", "\u05E9\u05D4\u05D8\u05D9\u05D5\u05DC"],
  ["{Delete}\u05E9", "\u05E9\u05D8\u05D9\u05D5\u05DC"],
  ["{ArrowRight}{ArrowRight}{Control>}{Backspace}{/Control}", "\u05D9\u05D5\u05DC"],
  ["{Shift>}{ArrowRight}{/Shift}\u05E9", "\u05E9\u05D8\u05D9\u05D5\u05DC"],
  ["{Control>}{Shift>}{ArrowRight}{/Shift}{/Control}x", "x"],
])("where a line from right to left begins, %s makes its first word %s", async ([keys, word]) => {
  const [before, first, after] = [
    "Maps Pro \u05EA\u05DB\u05E0\u05E0\u05D5 \u05D0\u05EA ",
    "\u05D4\u05D8\u05D9\u05D5\u05DC",
    " \u05D4\u05D1\u05D0 \u05E9\u05DC\u05DB\u05DD",
  ];
  const { store } = await openText(before + first + after, { width: 200 });
  expect(shownLines()[2]).toMatch(first);
  placeSelection(field.element() as HTMLElement, { start: before.length, end: before.length });
  await keyboard(keys!);
  expect(store.getState().textEdit?.draft).toBe(before + word + after);
});

/** Whether the caret stands at that side of a letter. */
const expectCaret = (side: "left" | "right", letter: DOMRect) =>
  expect
    .poll(() => {
      const caret = document.querySelector("[class*=caret]")?.getBoundingClientRect();
      return caret && Math.hypot(caret.x + caret.width / 2 - letter[side], caret.y - letter.y);
    })
    .toBeLessThan(1);

test.for([
  ["Plan your trips with friends", "ArrowRight", "left"],
  [
    "\u05EA\u05DB\u05E0\u05E0\u05D5 \u05D0\u05EA \u05D4\u05D8\u05D9\u05D5\u05DC \u05D4\u05D1\u05D0",
    "ArrowLeft",
    "right",
  ],
] as const)("in the lines of %s, %s leads from letter to letter", async ([words, key, side]) => {
  await openText(words, { width: 200 });
  expect(shownLines().length).toBeGreaterThan(1);
  const letters = Array.from(words, (_, offset) => letterAt(offset));
  await keyboard("{Control>}{Home}{/Control}");
  for (const letter of letters) {
    await expectCaret(side, letter);
    await keyboard(`{${key}}`);
  }
});

test("in a new paragraph from right to left, the caret stands where its letters come", async () => {
  await openText("\u05E9\u05DC\u05D5\u05DD\n\u05E2\u05D5\u05DC\u05DD");
  const letter = letterAt(5);
  placeSelection(field.element() as HTMLElement, { start: 4, end: 4 });
  for (const keys of ["{Delete}{Enter}", "\u05D0{Backspace}", "{ArrowLeft}{Home}"]) {
    await keyboard(keys);
    await expectCaret("right", letter);
  }
});

test("an emptied text shows only the caret, where its letters come", async () => {
  await openText("One two three four", { width: 200 });
  const caret = () => document.querySelector("[class*=caret]")?.getBoundingClientRect().x;
  const middle = () => {
    const { x, width } = field.element().getBoundingClientRect();
    return x + width / 2 - 1;
  };
  await keyboard("{Backspace}");
  await expect.poll(caret).toBeCloseTo(middle(), 0);
  expect(document.querySelectorAll("[class*=highlight] > *")).toHaveLength(0);
  await keyboard("a");
  await expect.poll(caret).toBeGreaterThan(middle() + 5);
  await keyboard("{Backspace}");
  await expect.poll(caret).toBeCloseTo(middle(), 0);
});

test("what an input method composes leaves the words around it together", async () => {
  await openText("Plan wonderful trips now", { width: 250 });
  placeSelection(field.element() as HTMLElement, { start: 5, end: 14 });
  await inputMethod.compose("\u304B");
  expect(shownLines()).toEqual(["Plan \u304B trips", "now"]);
  await inputMethod.confirm("\u304B");
});

test.for(["left", "center", "right"] as const)(
  "where lines wrap, text set %s is selected line by line, and the caret stays with its letters",
  async (textAlign) => {
    const { text } = await openText("Planned meals for four people", { width: 200, textAlign });
    const lines = drawnLines(text()).length;
    expect(lines).toBeGreaterThan(2);
    const selected = () => document.getSelection()!.toString();
    await keyboard(`{Control>}{Home}{/Control}{Shift>}${"{ArrowDown}".repeat(lines)}{/Shift}`);
    expect(selected()).toBe(text().text);
    await keyboard(`{Control>}{End}{/Control}{Shift>}${"{ArrowUp}".repeat(lines)}{/Shift}`);
    expect(selected()).toBe(text().text);

    const caret = () => document.querySelector("[class*=caret]")!.getBoundingClientRect().y;
    await keyboard("{Control>}{Home}{/Control}{End}{ArrowRight}");
    await expect.poll(() => document.querySelector("[class*=caret]")).not.toBeNull();
    const second = caret();
    await keyboard("{Backspace}");
    await expect.poll(caret).toBeCloseTo(second);
  },
);

test("Shift with the arrows keeps its column over a shorter line", async () => {
  await openText("Plan your next trip\nwith\nall of your friends");
  const selected = () => document.getSelection()!.toString();
  await keyboard("{Control>}{Home}{/Control}{Shift>}{ArrowDown}{ArrowDown}{/Shift}");
  expect(selected()).toBe("Plan your next trip\nwith\n");
  await keyboard("{Control>}{End}{/Control}{Shift>}{ArrowUp}{ArrowUp}{/Shift}");
  expect(selected()).toBe("\nwith\nall of your friends");
});

test("a text opens in which a line break begins in one run and ends in the next", async () => {
  const richText = RichText.encode([{ text: "One\r" }, { text: "\ntwo", bold: true }]);
  const { store } = await openText("One\r\ntwo", { richText });
  await keyboard("{Control>}{End}{/Control}!");
  expect(store.getState().textEdit?.draft).toBe("One\r\ntwo!");
});

/** The lines that the field shows, without the blanks that end them. */
function shownLines(): string[] {
  const lines: { top: number; text: string }[] = [];
  const texts = document.createTreeWalker(field.element(), NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const node = texts.currentNode as Text;
    let offset = 0;
    for (const { segment } of new Intl.Segmenter("en").segment(node.data)) {
      const range = document.createRange();
      range.setStart(node, offset);
      range.setEnd(node, (offset += segment.length));
      const { bottom } = range.getBoundingClientRect();
      const last = lines.at(-1);
      const isSame = last && (segment === "\n" || Math.abs(last.top - bottom) < 12);
      if (isSame) last.text += segment;
      else lines.push({ top: bottom, text: segment });
    }
  }
  return lines.map(({ text }) => text.trimEnd());
}

test("a tab is as wide as it is drawn, and stays a tab while others type", async () => {
  const { store } = await openText("", { textAlign: "left", letterSpacing: 2 });
  const clipboardData = new DataTransfer();
  clipboardData.setData("text/plain", "one\t\ttwo");
  paste(clipboardData);
  const letters = document.createRange();
  letters.selectNodeContents(field.element());
  const [shape] = store.getState().document.rows[0]!.shapes;
  const [line] = layout(measurer(), "one\t\ttwo", textStyle(shape!), 400).lines;
  const { width } = field.element().getBoundingClientRect();
  const shown = (letters.getBoundingClientRect().width * shape!.width) / width;
  expect(shown).toBeCloseTo(line!.width, 0);
  await keyboard("!");
  expect(store.getState().textEdit?.draft).toBe("one\t\ttwo!");
});

function drawnLines(shape: CanvasShapeModel): string[] {
  return setText(measurer(), shape, shape).lines.map(({ pieces }) =>
    pieces.map(({ text }) => text).join(""),
  );
}

test.for<[string, string, Partial<CanvasShapeModel>?]>([
  ["hyphens", "All-in-one planner for well-read, hard-working people-persons"],
  ["dashes and slashes", "Fast\u2014really fast\u2014and/or furious: see example.com/a/b/c?d=e"],
  [
    "emoji",
    "Party\u{1F389}\u{1F389}time \u{1F468}\u200D\u{1F469}\u200D\u{1F467} family\u{1F600}fun\u{1F600}for\u{1F600}all",
  ],
  [
    "Japanese",
    "\u6BCE\u65E5\u306E\u4E88\u5B9A\u3092\u3001\u3072\u3068\u3064\u306E\u5834\u6240\u3067\u3002\u300C\u7C21\u5358\u300D\u306B\u7BA1\u7406\u3067\u304D\u307E\u3059",
  ],
  ["Latin letters in Chinese", "\u5728 iPhone \u4E0A\u4F7F\u7528App\u662F100%\u5B89\u5168\u7684"],
  ["a long word", "See Donaudampfschifffahrtsgesellschaftskapit\u00E4nsm\u00FCtze now"],
  ["French marks", "Où aller demain ? « Bienvenue » ; le guide connaît la ville : venez !"],
  ["no-break spaces", "Où aller\u202F? Économisez 50\u00A0€ par\u00A0mois avec\u00A0nous\u00A0!"],
  ["Thai", "5 บันทึกรายรับ-รายจ่ายง่ายๆทุกวัน โอน/จ่ายเงินสะดวกรวดเร็วทันใจ"],
  ["blanks", "one   two     three four    five six  seven"],
  ["capitals", "Straßenbahnhaltestellenverzeichnisse für alle Straßen", { uppercase: true }],
])("lines with %s break as they are drawn", async ([, content, more]) => {
  for (const width of [230, 305, 390]) {
    const { text, store } = await openText(content, {
      width,
      letterSpacing: 1,
      textAlign: "left",
      ...more,
    });
    const shown = () => shownLines().map((line) => (more?.uppercase ? line.toUpperCase() : line));
    const drawn = drawnLines(text());
    expect(drawn.length).toBeGreaterThan(1);
    expect(shown()).toEqual(drawn);

    await keyboard("{Home}{Shift>}{ArrowRight}{ArrowRight}{ArrowRight}{/Shift}");
    await press("Toggle bold");
    const edited = { ...text(), richText: RichText.encode(store.getState().textEdit!.runs!) };
    expect(shown()).toEqual(drawnLines(edited));
    await keyboard("{Escape}");
  }
});

test("a text that shrinks keeps its lines as it is entered", async () => {
  document.fonts.add(await new FontFace("Test Boxes", buildFont({})).load());
  // Three lines fit at this scale, where "aaaa bbbb" is a thousandth wider than the box.
  const scale = 49 / 64;
  const { text } = await openText("aaaa bbbb cccc", {
    fontName: "Test Boxes",
    width: 0.999 * scale * 9 * 20,
    height: 90,
    shrinkToFit: true,
  });
  expect(textEditorStyle(text()).fontScale).toBe(scale);
  expect(drawnLines(text())).toEqual(["aaaa", "bbbb", "cccc"]);
  expect(shownLines()).toEqual(["aaaa", "bbbb", "cccc"]);
});
