import { t } from "#page/lib/interfaceLanguage.ts";
import { bullet, heading, type HelpTopic, paragraph, tip } from "../HelpTopic.ts";

export const showcase: HelpTopic = {
  id: "showcase",
  title: t("Showcase Export"),
  icon: "eye",
  heading: t("Showcase Export"),
  subtitle: t("Several screenshots on one picture, for your website or a post."),
  seeAlso: ["exporting", "backgrounds"],
  blocks: [
    paragraph(
      "Choose **Showcase** under **Export Rows** in the menu beside **Export…**, or **Export Row ▸ Showcase…** in a row's menu.",
    ),
    heading("What is on it"),
    bullet("Switch rows on and off, and click single screenshots to leave them out."),
    bullet("The preview shows exactly what will be exported."),
    heading("Layout"),
    bullet("**Format** chooses the shape of the picture, **Output Size** how large it becomes."),
    bullet("**Padding**, **Gap** and **Corner Radius** are shares of the screenshots' size."),
    heading("Background"),
    paragraph("Color, gradient or picture, as everywhere else."),
    tip("The settings of an exported showcase are kept for the next one, in every project."),
  ],
};
