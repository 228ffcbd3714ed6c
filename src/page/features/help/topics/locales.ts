import { t } from "#page/lib/interfaceLanguage.ts";
import { bullet, heading, type HelpTopic, paragraph, tip } from "../HelpTopic.ts";

export const locales: HelpTopic = {
  id: "locales",
  title: t("Languages & Translations"),
  icon: "globe",
  heading: t("Languages & Translations"),
  subtitle: t("One design, every language of your app."),
  seeAlso: ["shapes", "backgrounds", "exporting"],
  blocks: [
    paragraph(
      "The first language is the **base**. Every other one shows the same design and stores only what you change there: a text, a place, a size, a picture.",
    ),
    heading("Adding and switching"),
    bullet(
      "Click the **plus** in the language bar, then **Add Language**, and search one by name or code.",
    ),
    bullet(
      "Click a language to see and edit the screenshots in it. `Ctrl+]` and `Ctrl+[` go on to the next and back.",
    ),
    bullet(
      "**Manage Languages…** removes languages and changes their order. Dragged to the top, a language becomes the base.",
    ),
    heading("Overrides"),
    bullet(
      "Fields that the shown language has changed have an orange tint. The round arrow beside the language's name takes one or all of them back.",
    ),
    bullet("A change in the base language reaches all languages that don't have their own."),
    heading("Translating"),
    bullet("**Edit Translations…** in the Language menu lists every text beside its translation."),
    bullet(
      "Add the languages first, then let an assistant translate: **Copy AI Localization Prompt** tells it how to fill in `translations.xcstrings` in the project's folder, and you see the result when you come back.",
    ),
    bullet("**Reuse Translation** lets two texts that say the same share their translations."),
    bullet(
      "Arabic, Hebrew, Persian and Urdu are read from right to left, and their texts are set that way by themselves.",
    ),
    heading("On export"),
    paragraph(
      "Each language gets a folder of its own, named by its code, such as `de` or `pt-BR`.",
    ),
    tip("Turn on **Shrink to Fit** for headlines: German and Finnish need more room than English."),
  ],
};
