/*
 * Holds the help page of short, unrelated tips as plain data. Every block is a bullet that begins
 * with its gist between double asterisks and goes on with the explanation, so the page can be
 * skimmed. The order of the bullets carries no meaning for the code.
 */
import { t } from "#page/lib/interfaceLanguage.ts";
import { bullet, type HelpTopic } from "../HelpTopic.ts";

/**
 * Facts such as the 50 undo steps and the `Alt` key are written out in the texts. Nothing ties
 * them to the editor, so they have to be changed by hand along with it.
 */
export const tips: HelpTopic = {
  id: "tips",
  title: t("Tips & Tricks"),
  icon: "info",
  heading: t("Tips & Tricks"),
  subtitle: t("Small things that save time."),
  seeAlso: ["editing", "shapes", "locales"],
  blocks: [
    bullet("**Fill a row at once.** Drop all your app's screens onto it together."),
    bullet("**Let a phone cross the border.** It joins two screenshots into one picture."),
    bullet("**Copy while dragging.** Hold `Alt` as you begin to drag."),
    bullet("**Find a device by typing.** Open the device picker and type the model's name."),
    bullet("**Place shapes exactly.** Type their position and size into the bar below the canvas."),
    bullet("**Save your colors.** A color saved to the project is offered in every picker."),
    bullet("**Carry a look over.** Copy a text's style and paste it onto others."),
    bullet("**Check the longest language.** Switch to German before you finish a headline."),
    bullet("**Share one translation.** Reuse a text's translation where another says the same."),
    bullet("**Lock the background.** Locked shapes stay put while you arrange the rest."),
    bullet(
      "**Hide what is in the way.** **Visibility** in the inspector hides all shapes of a kind.",
    ),
    bullet("**Look before you export.** The eye in a row's header shows it without borders."),
    bullet("**Try an upload first.** Demo mode walks through it without sending anything."),
    bullet("**Undo without fear.** The last 50 steps can be taken back, deletions too."),
  ],
};
