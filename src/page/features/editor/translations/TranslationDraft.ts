/** A text that is being typed over a text of the project, and handed over now and then. */
export interface TranslationDraft {
  readonly text: string;
  /** The project's text, with what the draft handed over. */
  readonly over: string;
}

export const TranslationDraft = { of, isDue, sending, following };

function of(text: string): TranslationDraft {
  return { text, over: text };
}

/** Whether the project is yet to be handed the text. */
function isDue({ text, over }: TranslationDraft): boolean {
  return text !== over;
}

function sending({ text }: TranslationDraft): TranslationDraft {
  return of(text);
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
