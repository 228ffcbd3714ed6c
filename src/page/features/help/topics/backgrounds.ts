import { t } from "#page/lib/interfaceLanguage.ts";
import { bullet, heading, type HelpTopic, paragraph, tip } from "../HelpTopic.ts";

export const backgrounds: HelpTopic = {
  id: "backgrounds",
  title: t("Backgrounds"),
  icon: "image",
  heading: t("Backgrounds"),
  subtitle: t("Color, gradient or picture behind everything."),
  seeAlso: ["rows", "templates", "showcase"],
  blocks: [
    heading("The row's background"),
    paragraph(
      "Select a row and open **Background** in the inspector. **Color**, **Gradient** and **Image** each keep their settings while you try the others.",
    ),
    bullet(
      "**Stretch across all screenshots** lays one gradient or image over the whole row instead of one on each screenshot.",
    ),
    bullet("**Blur** softens a gradient or an image, up to a haze."),
    heading("Gradients"),
    bullet("Begin with a preset, or click the bar to add a color."),
    bullet("Drag a color along the bar. Press `Delete` to remove it; two always stay."),
    bullet(
      "**Linear** and **Angular** gradients can be turned. **Radial** and **Angular** ones have a center that you can move.",
    ),
    heading("Images"),
    bullet("**Fill** covers the whole area, **Fit** shows the whole picture."),
    bullet("**Stretch** changes its proportions, **Tile** repeats it, with spacing and offset."),
    bullet(
      "In another language a picture that you choose is that language's own; the others keep theirs.",
    ),
    heading("One screenshot"),
    paragraph(
      "The brush under a screenshot opens **Background Override**. Switch it on to give that screenshot a background of its own.",
    ),
    tip("Shapes have the same fills: select one and open **Fill**."),
  ],
};
