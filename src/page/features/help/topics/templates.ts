/*
 * Builds the help page on templates as plain data: a few naming fields, then a list of blocks made
 * by the helpers of HelpTopic. The calls to t run once, as the module is loaded, so the interface
 * language has to be known by then. The blocks' texts are handed to the helpers as they stand.
 */
import { t } from "#page/lib/interfaceLanguage.ts";
import { bullet, heading, type HelpTopic, paragraph, tip } from "../HelpTopic.ts";

/**
 * Other topics point here by this id, as the welcome topic does in its seeAlso, so a new id has to
 * be changed there too.
 */
export const templates: HelpTopic = {
  id: "templates",
  title: t("Templates"),
  icon: "template",
  heading: t("Templates"),
  subtitle: t("The screenshots of a row, one exported picture each."),
  seeAlso: ["rows", "backgrounds", "shapes"],
  blocks: [
    paragraph(
      "A row's canvas is divided into templates. Each becomes one picture in the store, in the order from left to right.",
    ),
    heading("Adding and ordering"),
    bullet("The **plus** after the last template adds another one."),
    bullet(
      "The arrows under a template move it left and right, with the shapes that lie on it alone.",
    ),
    heading("The bar under each template"),
    bullet("The eye shows it in full size. The arrow keys go on to its neighbours."),
    bullet("The round arrow saves it as a PNG file."),
    bullet("The brush gives it a background of its own."),
    bullet("The bin deletes it, with the shapes that lie on it alone."),
    bullet("The dots open a menu, with duplicates and new templates before or after."),
    heading("Shapes across borders"),
    paragraph(
      "Shapes belong to the row, not to a template. One that lies on a border shows on both sides of it, and each exported picture takes its part. There is no bleed to add. That way a phone or a landscape runs through the whole row.",
    ),
    tip("Where a screenshot is shown small, some buttons of its bar are in the menu only."),
  ],
};
