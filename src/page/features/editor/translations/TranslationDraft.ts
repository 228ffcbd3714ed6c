/**
 * A text that is being typed over a text of the project. It is handed to the project now and then,
 * which may take a while to take it in: edits wait behind file work.
 */
export interface TranslationDraft {
  readonly text: string;
  /** The project's text, as far as the draft knows it. */
  readonly over: string;
  /** What was handed over and is yet to arrive, the oldest first. */
  readonly sent: readonly string[];
}

export const TranslationDraft = { of, isDue, sending, following };

function of(text: string): TranslationDraft {
  return { text, over: text, sent: [] };
}

/** Whether the project is yet to be handed the text. */
function isDue({ text, over, sent }: TranslationDraft): boolean {
  return text !== (sent.at(-1) ?? over);
}

function sending(draft: TranslationDraft): TranslationDraft {
  return { ...draft, sent: [...draft.sent, draft.text] };
}

/**
 * The draft once the project's text is another. When it arrives there from here, what was typed
 * since stays; a text from elsewhere wins.
 */
function following(draft: TranslationDraft, value: string): TranslationDraft {
  if (value === draft.over) return draft;
  const arrived = draft.sent.findIndex((text) => isStoredAs(text, value));
  if (arrived < 0) return of(value);
  return { ...draft, over: value, sent: draft.sent.slice(arrived + 1) };
}

/** Blanks alone are no translation, and leave none. */
function isStoredAs(text: string, value: string): boolean {
  return text === value || (value === "" && text.trim() === "");
}
