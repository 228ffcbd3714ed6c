/*
 * Builds the Markdown brief for an agent that edits the catalog file by itself. The path of that
 * file goes in as it is given, the example entry passes through the catalog's own JSON writer, and
 * the language list comes from the locale presets. The text is put together anew on each call, and
 * nothing here reads or writes the file.
 */
import { LOCALE_PRESETS } from "../codes/localePresets.ts";
import { TranslationCatalog } from "./TranslationCatalog.ts";

/** The instructions with which an outside AI agent translates a project in its String Catalog. */
export const LocalizationPrompt = { text: promptText };

/**
 * Typed as a catalog, so a change to that type which this example no longer meets fails to
 * compile. Its state "translated" is the one that the steps below ask for.
 */
const SAMPLE: TranslationCatalog = {
  sourceLanguage: "en",
  strings: {
    "<SHAPE-UUID>": {
      comment: "Row: Hero",
      localizations: {
        en: { stringUnit: { state: "translated", value: "Plan your day" } },
        de: { stringUnit: { state: "translated", value: "Plane deinen Tag" } },
      },
    },
  },
  version: "1.0",
};

/** A Markdown document. `catalogPath` is the file that the agent edits. */
function promptText(catalogPath: string): string {
  // One list item for each preset, so a new preset reaches the agent without a change to the text.
  const languages = LOCALE_PRESETS.map(({ code, label }) => `- \`${code}\` \u2014 ${label}`);
  // Indentation inside the template would become part of the document, so its lines start at the
  // margin; backticks of the Markdown need a backslash, or they would end the string.
  return `You are localizing a **Zentarro** project. Zentarro generates App Store / Google Play marketing screenshots. The texts shown over the screenshots are stored in an Apple **String Catalog** (\`.xcstrings\`) file. Your job is to translate them into one or more target languages by editing that file in place.

## Catalog file

Edit this file directly:

\`\`\`
${catalogPath}
\`\`\`

## How the catalog works

The file is a standard Apple String Catalog, JSON of this shape:

\`\`\`json
${TranslationCatalog.json(SAMPLE)}
\`\`\`

- Each key under \`strings\` is the UUID of a text shape. **Never change, add or remove keys.**
- \`sourceLanguage\` is the base language. In each entry, the value of its localization is the base string to translate from; it is read-only.
- \`comment\`, when present, names the screenshot row that holds the text.

## Steps

1. Read the catalog and note the base string of each entry.
2. For each target language and each entry, add or update the localization under the language code: a \`stringUnit\` with the \`state\` \`translated\` and the translation as its \`value\`. Use the codes listed below, and leave the base localization unchanged.
3. Write the file back as valid JSON. Do not change \`sourceLanguage\`, \`version\`, the keys or any \`comment\`; only add or modify localizations other than the base one.

## Translation guidance

- Keep translations concise: they are rendered inside fixed screenshot layouts.
- Keep product and brand names, emoji and the chosen capitalization style.
- Match the tone of marketing copy instead of translating word for word.
- Leave placeholder-like tokens and URLs untranslated.

## Recognized language codes

Zentarro understands these BCP-47-style language codes, listed with their labels:

${languages.join("\n")}`;
}
