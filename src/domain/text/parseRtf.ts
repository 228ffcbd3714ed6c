import { PLAIN_STYLE, STYLE_WORDS } from "./RtfCharacterStyle.ts";
import type { RtfCharacterStyle } from "./RtfCharacterStyle.ts";
import { RtfColorTable, RtfExpandedColorTable, RtfFontTable } from "./rtfTables.ts";
import type { RtfTable } from "./rtfTables.ts";
import type { RichTextRun } from "./RichTextRun.ts";

/** Groups whose content is no text of the document. */
const SKIPPED_DESTINATIONS: ReadonlySet<string> = new Set([
  "stylesheet",
  "info",
  "pict",
  "listtable",
  "listoverridetable",
  "filetbl",
  "header",
  "footer",
  "NeXTGraphic",
  "generator",
]);

const CHARACTER_WORDS: ReadonlyMap<string, string> = new Map([
  ["par", "\n"],
  ["line", "\n"],
  ["tab", "\t"],
  ["emdash", "\u2014"],
  ["endash", "\u2013"],
  ["bullet", "\u2022"],
  ["lquote", "\u2018"],
  ["rquote", "\u2019"],
  ["ldblquote", "\u201C"],
  ["rdblquote", "\u201D"],
]);

/** What a backslash before one of these gives; before any other character, the character itself. */
const CHARACTER_SYMBOLS: ReadonlyMap<string, string> = new Map([
  ["\n", "\n"],
  ["\r", "\n"],
  ["~", "\u00A0"],
  ["_", "\u2011"],
  ["-", ""],
]);

/**
 * Windows-1252 from 0x80 to 0x9F; the other bytes are their own code points. Written out, since a
 * decoder of that name leaves these bytes as control characters in some versions of Node.
 */
const WINDOWS_1252 =
  "\u20AC\u0081\u201A\u0192\u201E\u2026\u2020\u2021\u02C6\u2030\u0160\u2039\u0152\u008D\u017D\u008F" +
  "\u0090\u2018\u2019\u201C\u201D\u2022\u2013\u2014\u02DC\u2122\u0161\u203A\u0153\u009D\u017E\u0178";

const MAX_CONTROL_WORD_LENGTH = 63;

/**
 * The styled runs of an RTF document, in order and not merged; none for a text that is no RTF.
 * Only character formatting is read: alignment and spacing are the shape's.
 */
export function parseRtf(document: string): readonly RichTextRun[] | undefined {
  return document.startsWith("{\\rtf") ? new RtfReader().read(document) : undefined;
}

type Destination = "text" | "skipped" | RtfTable;

interface Group {
  readonly style: RtfCharacterStyle;
  readonly destination: Destination;
  /** How many characters after a Unicode escape repeat it for readers that don't know the escape. */
  readonly fallbackLength: number;
}

class RtfReader {
  readonly #fonts = new RtfFontTable();
  readonly #colors = new RtfColorTable();
  readonly #expandedColors = new RtfExpandedColorTable();
  readonly #runs: RichTextRun[] = [];
  readonly #outerGroups: Group[] = [];

  #group: Group = { style: PLAIN_STYLE, destination: "text", fallbackLength: 1 };
  #charactersToSkip = 0;
  /** The next control word names a group that a reader may skip when it doesn't know it. */
  #isIgnorable = false;
  #text = "";

  read(document: string): readonly RichTextRun[] {
    let position = 0;
    while (position < document.length) {
      const character = document[position]!;
      if (character === "{") {
        this.#finishRun();
        this.#outerGroups.push(this.#group);
        position += 1;
      } else if (character === "}") {
        this.#finishRun();
        const outer = this.#outerGroups.pop();
        if (!outer) break;
        this.#group = outer;
        this.#isIgnorable = false;
        position += 1;
      } else if (character === "\\") {
        position += this.#readControl(document, position + 1);
      } else if (character === "\n" || character === "\r") {
        position += 1;
      } else {
        const end = endOfPlainText(document, position);
        this.#give(document.slice(position, end));
        position = end;
      }
    }
    this.#finishRun();
    return this.#runs;
  }

  /** Reads what follows the backslash before `start`, and gives the length of both. */
  #readControl(document: string, start: number): number {
    const control = document.slice(start, start + MAX_CONTROL_WORD_LENGTH);
    const word = /^([a-z]+)(-?\d+)? ?/i.exec(control);
    if (word) {
      const [matched, name, parameter] = word;
      this.#applyWord(name!, parameter === undefined ? undefined : Number(parameter));
      return 1 + matched.length;
    }
    if (control.startsWith("'")) {
      this.#give(windows1252Character(control.slice(1, 3)));
      return 4;
    }
    const symbol = control.charAt(0);
    if (symbol === "*") this.#isIgnorable = true;
    else this.#give(CHARACTER_SYMBOLS.get(symbol) ?? symbol);
    return 2;
  }

  #applyWord(name: string, parameter: number | undefined): void {
    if (this.#isIgnorable) {
      this.#isIgnorable = false;
      if (name !== "fonttbl" && name !== "colortbl") {
        this.#enter(name === "expandedcolortbl" ? this.#expandedColors : "skipped");
        return;
      }
    }
    const { destination } = this.#group;
    // These two count in the font table as well: names of fonts can hold any character.
    if (name === "uc") this.#group = { ...this.#group, fallbackLength: parameter ?? 1 };
    else if (name === "u") this.#giveUnicode(parameter ?? 0);
    else if (typeof destination === "object") destination.word(name, parameter);
    else if (SKIPPED_DESTINATIONS.has(name)) this.#enter("skipped");
    else if (name === "fonttbl") this.#enter(this.#fonts);
    else if (name === "colortbl") this.#enter(this.#colors);
    else if (CHARACTER_WORDS.has(name)) this.#give(CHARACTER_WORDS.get(name)!);
    else if (destination === "text") this.#changeStyle(name, parameter);
  }

  #enter(destination: Destination): void {
    this.#group = { ...this.#group, destination };
  }

  #changeStyle(name: string, parameter: number | undefined): void {
    const change = STYLE_WORDS.get(name);
    if (!change) return;
    this.#finishRun();
    this.#group = { ...this.#group, style: { ...this.#group.style, ...change(parameter) } };
  }

  #giveUnicode(code: number): void {
    this.#give(String.fromCharCode(code));
    this.#charactersToSkip = this.#group.fallbackLength;
  }

  #give(characters: string): void {
    const skipped = Math.min(this.#charactersToSkip, characters.length);
    this.#charactersToSkip -= skipped;
    const { destination } = this.#group;
    if (destination === "text") this.#text += characters.slice(skipped);
    else if (destination !== "skipped") destination.characters(characters.slice(skipped));
  }

  #finishRun(): void {
    if (this.#text === "") return;
    const { style } = this.#group;
    const fontName = this.#fonts.name(style.fontIndex);
    const color =
      style.colorIndex > 0
        ? (this.#expandedColors.color(style.colorIndex) ?? this.#colors.color(style.colorIndex))
        : undefined;
    this.#runs.push({
      text: this.#text,
      ...(fontName !== undefined && { fontName }),
      fontSize: style.milliPoints === undefined ? style.halfPoints / 2 : style.milliPoints / 1000,
      ...(style.bold && { bold: true }),
      ...(style.italic && { italic: true }),
      ...(style.underline && { underline: true }),
      ...(style.strikethrough && { strikethrough: true }),
      ...(color && { color }),
    });
    this.#text = "";
  }
}

function endOfPlainText(document: string, start: number): number {
  const end = document.slice(start).search(/[{}\\\n\r]/);
  return end < 0 ? document.length : start + end;
}

/** The character of a byte in hex; nothing where no hex digit stands. */
function windows1252Character(hex: string): string {
  const digits = /^[\da-f]+/i.exec(hex)?.[0];
  if (!digits) return "";
  const byte = parseInt(digits, 16);
  return WINDOWS_1252[byte - 0x80] ?? String.fromCharCode(byte);
}
