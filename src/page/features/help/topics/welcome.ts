/*
 * Holds the first page of the help as plain data: what the application makes, the terms it uses,
 * and a workflow from an empty project to the upload. Its seeAlso leads on to the topics that
 * explain these in full.
 */
import { t } from "#page/lib/interfaceLanguage.ts";
import { bullet, heading, type HelpTopic, paragraph, tip } from "../HelpTopic.ts";

/**
 * The numbers of the steps are typed into their texts, since each is an ordinary bullet. A step
 * put in between means renumbering those after it, and the heading that promises three words has
 * to match its bullets.
 */
export const welcome: HelpTopic = {
  id: "welcome",
  title: t("Welcome"),
  icon: "sparkles",
  heading: t("Welcome to Zentarro"),
  subtitle: t("Design your app's store screenshots on one wide canvas."),
  seeAlso: ["projects", "rows", "templates", "exporting"],
  blocks: [
    paragraph(
      "Zentarro makes the pictures that stand beside your app in the App Store and on Google Play. You lay screenshots side by side, put text, devices and artwork on them, translate them, and export or upload them all at once.",
    ),
    heading("Three words to know"),
    bullet("**Project** — everything for one app. It saves itself while you work."),
    bullet("**Row** — the screenshots of one size, for one kind of device, on one canvas."),
    bullet("**Template** — one screenshot of a row. A shape may reach from one into the next."),
    heading("A typical workflow"),
    bullet("1. Create a project, blank or from a ready-made design."),
    bullet("2. Drop your app's screens onto the canvas. They go into the devices there."),
    bullet("3. Write the headlines and choose colors."),
    bullet("4. Add languages and translate the texts."),
    bullet("5. Click **Export…**, or upload to the stores from the menu beside it."),
    tip("Every step can be taken back with `Ctrl+Z`, so try things out."),
  ],
};
