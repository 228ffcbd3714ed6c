import { expect, test } from "vitest";
import { TranslationDraft } from "./TranslationDraft.ts";

/** What happens to a draft over the text "Hi": typed, handed over, and what the project then says. */
type Step = { readonly type: string } | "send" | { readonly arrives: string };

const type = (text: string): Step => ({ type: text });
const arrives = (text: string): Step => ({ arrives: text });

test.each<[string, readonly Step[], string, boolean]>([
  ["typed text is due", [type("a")], "a", true],
  ["typed back, nothing is", [type("a"), type("Hi")], "Hi", false],
  ["nothing is due twice", [type("a"), "send"], "a", false],
  ["its own late arrival", [type("a"), "send", type("ab"), arrives("a")], "ab", true],
  [
    "two that arrive at once",
    [type("a"), "send", type("ab"), "send", type("abc"), arrives("ab")],
    "abc",
    true,
  ],
  ["typed back while it is under way", [type("a"), "send", type("Hi")], "Hi", true],
  ["a text from elsewhere", [type("a"), arrives("Salut")], "Salut", false],
  ["blanks that leave none", [type("  "), "send", type("  b"), arrives("")], "  b", true],
])("%s", (_, steps, text, isDue) => {
  const draft = steps.reduce((current, step) => {
    if (step === "send") return TranslationDraft.sending(current);
    if ("type" in step) return { ...current, text: step.type };
    return TranslationDraft.following(current, step.arrives);
  }, TranslationDraft.of("Hi"));
  expect([draft.text, TranslationDraft.isDue(draft)]).toEqual([text, isDue]);
});
