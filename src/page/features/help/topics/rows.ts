import { t } from "#page/lib/interfaceLanguage.ts";
import { bullet, heading, type HelpTopic, paragraph, tip } from "../HelpTopic.ts";

export const rows: HelpTopic = {
  id: "rows",
  title: t("Rows"),
  icon: "rows",
  heading: t("Rows"),
  subtitle: t("All screenshots of one size, side by side."),
  seeAlso: ["templates", "backgrounds", "devices"],
  blocks: [
    paragraph(
      "The stores want other sizes for each kind of device. Make one row for each: phones, tablets, desktops, watches.",
    ),
    heading("Adding and ordering"),
    bullet("The **plus** below the last row adds another one."),
    bullet("Right-click it for rows of the App Store's header and search pictures."),
    bullet("The arrows in a row's header move it up and down. **Duplicate row** copies it whole."),
    bullet("The arrow before a row's name collapses the row to its header, and expands it again."),
    bullet("Double-click a row's name to rename it. The exported files carry that name."),
    bullet(
      "The bin deletes the row, and the red arrow beside it resets it. Both ask first, unless you switched that off in the settings. A project keeps at least one row.",
    ),
    heading("The inspector"),
    paragraph("Click a row to select it. The inspector on the side then shows its settings:"),
    bullet("**Screenshot Size** — a size of the stores or one of your own, upright or lying."),
    bullet("**Device** — the frame that new devices of the row get."),
    bullet(
      "**Background** — color, gradient or image. **Stretch across all screenshots** lays one gradient or image over the whole row.",
    ),
    bullet("**Shapes** — buttons that add shapes to the row."),
    bullet("**Visibility** — hides the borders between screenshots, or shapes of one kind."),
    bullet(
      "**Exclude when uploading to App Store Connect** leaves the row out of uploads to the App Store.",
    ),
    paragraph("Each section folds at its title. Hold `Alt` to fold or open all of them."),
    heading("The row's menu"),
    paragraph(
      "Right-click a row, or click the dots in its header, for everything else: adding screenshots and elements, importing localized screenshots, exporting the row, and commands for all of its devices.",
    ),
    tip("The eye in the header previews the row as it is exported, without borders and handles."),
  ],
};
