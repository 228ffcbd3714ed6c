import { t } from "#page/lib/interfaceLanguage.ts";
import { bullet, heading, type HelpTopic, paragraph, tip } from "../HelpTopic.ts";

export const shapes: HelpTopic = {
  id: "shapes",
  title: t("Shapes & Text"),
  icon: "rectangle",
  heading: t("Shapes & Text"),
  subtitle: t("Everything that you put on the canvas."),
  seeAlso: ["editing", "devices", "backgrounds", "locales"],
  blocks: [
    paragraph(
      "Press a screenshot, then choose a shape from **Insert** in the toolbar: it appears there.",
    ),
    paragraph(
      "The bar below the canvas shows the properties of what is selected. If you prefer them in the sidebar, switch on **Settings ▸ General ▸ Edit selected shapes in the inspector**.",
    ),
    heading("Text"),
    bullet("Double-click a text to write. `Esc` or a click beside it ends that."),
    bullet("With a badge or a button selected, **Insert ▸ Text** writes onto that."),
    bullet("Select some letters to give them a style of their own: bold, size, color and more."),
    bullet(
      "**Font** lists your project's fonts, then those installed. **Pick custom font** adds others.",
    ),
    bullet("**Weight** makes the letters lighter or bolder."),
    bullet(
      "**Shrink to Fit** makes a text smaller where it would outgrow its box, in every language.",
    ),
    bullet(
      "The color field gives letters a color or a gradient, **Outline** a rim, **Background** a plate.",
    ),
    bullet(
      "**Copy Text Style** and **Paste Text Style** in the right-click menu carry a look to other texts.",
    ),
    heading("Images"),
    bullet("Double-click an empty image to choose a picture, or drop one onto it."),
    bullet("Double-click a picture to crop it: drag it inside its frame, then press `Enter`."),
    heading("SVG artwork"),
    bullet(
      "**Insert ▸ SVG…** takes a ready-made drawing, a file or pasted markup. It can be tinted in one color.",
    ),
    heading("Common properties"),
    bullet(
      "Position, size, rotation and opacity. Type a number and press `Enter`; `Esc` drops it.",
    ),
    bullet("**Corner Radius**, **Outline** and **Shadow**, where the shape can have them."),
    bullet(
      "**Clip to Frame** cuts a shape off at the edges of the screenshot on which its middle lies.",
    ),
    heading("Several shapes at once"),
    paragraph(
      "Hold `Shift` and click to select more. If they are of one kind, the bar shows what they have in common; a change goes to all of them as one step.",
    ),
    tip("Colors that you save to the project are offered in every color picker of that project."),
  ],
};
