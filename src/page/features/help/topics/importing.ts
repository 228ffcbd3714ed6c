import { t } from "#page/lib/interfaceLanguage.ts";
import { bullet, heading, type HelpTopic, paragraph, tip } from "../HelpTopic.ts";

export const importing: HelpTopic = {
  id: "importing",
  title: t("Importing"),
  icon: "plus",
  heading: t("Importing"),
  subtitle: t("Screens, pictures, drawings and fonts."),
  seeAlso: ["devices", "shapes", "backgrounds"],
  blocks: [
    heading("Your app's screens"),
    bullet("Drop a picture onto a device or an image: it goes inside."),
    bullet(
      "Drop several at once: they fill the row, and it grows when they are more. Fewer than it has devices begin in the one on which you drop them.",
    ),
    bullet("PNG, JPEG, WebP, GIF, BMP, AVIF and TIFF files can be used."),
    heading("Screens in many languages"),
    paragraph(
      "Drop a folder onto a row, or choose **Import Localized Screenshots…** in the row's menu. Folders named by language, such as `en-US` and `de`, are matched with the languages of the project. Their pictures need the size of the row's screenshots: a row of 1320 × 2868 pixels skips captures of 1206 × 2622. A list shows what goes where before anything changes, and one undo takes it all back.",
    ),
    heading("Other files"),
    bullet("**Backgrounds** — drop a picture onto the image field of a background."),
    bullet("**SVG** — drop a file onto the canvas. **Insert ▸ SVG…** takes pasted markup, too."),
    bullet(
      "**Fonts** — choose **Pick custom font** in a text's font list. The fonts are copied into the project.",
    ),
    tip("Everything that you import is copied. You may move or delete the original files."),
  ],
};
