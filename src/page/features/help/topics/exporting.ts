import { t } from "#page/lib/interfaceLanguage.ts";
import { bullet, heading, type HelpTopic, paragraph, tip } from "../HelpTopic.ts";

export const exporting: HelpTopic = {
  id: "exporting",
  title: t("Exporting"),
  icon: "download",
  heading: t("Exporting"),
  subtitle: t("Every row in every language, in one go."),
  seeAlso: ["showcase", "googlePlay", "settings"],
  blocks: [
    paragraph(
      "Choose PNG or JPEG in the toolbar and click **Export…**, or press `Ctrl+E`. Zentarro asks for a folder, draws all screenshots and opens the result.",
    ),
    heading("What can be exported"),
    bullet("**Export All Screenshots to Folder…** — one file for each screenshot and language."),
    bullet("**Export Rows ▸ Continuous** — each row as one long picture."),
    bullet("**Export Rows ▸ Showcase** — screenshots side by side on a background."),
    bullet("**Export Locale** — one language only."),
    bullet("A row's menu exports that row alone; the bar under a screenshot saves that one."),
    heading("Names and folders"),
    bullet("Files are numbered in their order: `01_Onboarding_en.png`."),
    bullet(
      "The **Standard** layout has a folder for each language and row. The **fastlane** layout is the one that the fastlane tools read.",
    ),
    bullet("**Custom filename suffix** in the settings ends every name."),
    bullet(
      "With an **Export folder** in the settings, exports go there without asking. Nothing is ever replaced: a second export gets a folder of its own.",
    ),
    heading("To the App Store"),
    paragraph(
      "In the menu beside **Export…**, **Sync App Store Screenshots** uploads to a version, a custom product page or an experiment, after showing what will change. **Update App Store Metadata** edits the texts of the listing.",
    ),
    tip("PNG files have no transparency, as the App Store wants them."),
  ],
};
