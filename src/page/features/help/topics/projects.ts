import { t } from "#page/lib/interfaceLanguage.ts";
import { bullet, heading, type HelpTopic, paragraph, tip } from "../HelpTopic.ts";

export const projects: HelpTopic = {
  id: "projects",
  title: t("Projects"),
  icon: "folder",
  heading: t("Projects"),
  subtitle: t("One project for each app, saved by itself."),
  seeAlso: ["rows"],
  blocks: [
    heading("Creating a project"),
    paragraph(
      "Click **New Project** or press `Ctrl+N`, and give the project a name. Then choose where to begin:",
    ),
    bullet(
      "**Blank** — set up your own rows: the kind of device, the size and how many screenshots.",
    ),
    bullet("**Template** — a finished design whose texts, colors and screens you replace."),
    heading("The projects screen"),
    bullet("Click a card to open its project. **Projects** at the top left leads back."),
    bullet("Right-click a card to rename, star, duplicate or delete the project."),
    bullet(
      "Starred projects come first. **Settings ▸ General ▸ Project order** sorts the others by creation date or by name.",
    ),
    heading("Where your work lies"),
    paragraph(
      "**File ▸ Show Projects Folder** opens the library. `projects.json` lists the projects; each has a folder with its document, `project.json`, its translations and a `resources` folder with pictures and fonts.",
    ),
    paragraph(
      "Projects save themselves a moment after each change. **Settings ▸ General ▸ Create Backup…** makes a copy of everything.",
    ),
    tip(
      "Deleting a project deletes its pictures too. Make a backup first if you may want it again.",
    ),
  ],
};
