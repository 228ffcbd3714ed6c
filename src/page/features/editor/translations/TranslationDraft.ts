/** A text that is being typed over a text of the project, and handed over now and then. */
export interface TranslationDraft {
  readonly text: string;
  /** The project's text, with what the draft handed over. */
  readonly over: string;
  /** How many line breaks the text ended in before. */
  readonly lastBreaks: number;
}

export const TranslationDraft = { of, isDue, sending, following };

function of(text: string): TranslationDraft {
  return { text, over: text, lastBreaks: breaksAtEnd(text) };
}

/** Whether the project is yet to be handed the text. */
function isDue(draft: TranslationDraft): boolean {
  return handedOver(draft) !== draft.over;
}

function sending(draft: TranslationDraft): TranslationDraft {
  return { ...draft, over: handedOver(draft) };
}

/** Enter after the last word, as in a spreadsheet, adds no line. */
function handedOver({ text, lastBreaks }: TranslationDraft): string {
  const added = breaksAtEnd(text) - lastBreaks;
  return added > 0 ? text.slice(0, -added) : text;
}

function breaksAtEnd(text: string): number {
  return /\n*$/.exec(text)![0].length;
}

/**
 * The draft once the project's text is another. When it came from here, what was typed since stays;
 * a text from elsewhere wins.
 */
function following(draft: TranslationDraft, value: string): TranslationDraft {
  return isStoredAs(draft.over, value) ? { ...draft, over: value } : of(value);
}

/** Blanks alone are no translation, and leave none. */
function isStoredAs(text: string, value: string): boolean {
  return text === value || (value === "" && text.trim() === "");
}
