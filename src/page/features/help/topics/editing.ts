import { t } from "#page/lib/interfaceLanguage.ts";
import { bullet, heading, type HelpTopic, tip } from "../HelpTopic.ts";

export const editing: HelpTopic = {
  id: "editing",
  title: t("Editing on the Canvas"),
  icon: "pointer",
  heading: t("Editing on the Canvas"),
  subtitle: t("Select, move, resize and turn with the mouse or the keyboard."),
  seeAlso: ["shapes", "devices", "shortcuts"],
  blocks: [
    heading("Selecting"),
    bullet("Click a shape. Hold `Shift` to add others or take them out again."),
    bullet("Drag over empty canvas to select all shapes that the frame touches."),
    bullet("`Esc` lets go of the shapes, then of the row."),
    heading("Moving, resizing, rotating"),
    bullet("Drag a shape to move it, a corner or side to resize it, the round handle to turn it."),
    bullet("`Shift` keeps the proportions while resizing, and turns in steps of 15°."),
    bullet("`Alt` at the start of a drag leaves a copy behind."),
    bullet("The arrow keys move by one pixel, with `Shift` by ten. `Esc` takes a drag back."),
    heading("Snapping"),
    bullet(
      "Edges and middles snap to other shapes and to the screenshot's. Lines show what they met.",
    ),
    heading("Arranging"),
    bullet(
      "Right-click several selected shapes: **Align Selected** lines them up with each other.",
    ),
    bullet("It also distributes three or more, so that the gaps between them are equal."),
    bullet("**Match to This** gives the others the place or size of the one you right-clicked."),
    bullet("**Center** puts each shape in the middle of its screenshot."),
    bullet("`Ctrl+L` locks shapes. Locked ones can be selected, but not moved."),
    heading("Undo and redo"),
    bullet("`Ctrl+Z` takes the last step back, `Ctrl+Shift+Z` brings it again. 50 steps are kept."),
    heading("Double-clicks"),
    bullet("A text can be written, a picture cropped, an empty image or device filled."),
    heading("Moving around"),
    bullet("Scroll sideways along a row. `Ctrl+=`, `Ctrl+-` and `Ctrl+0` zoom."),
    bullet("`F` brings the selected shape into view."),
    tip(
      "Copied shapes can be pasted into another row and into another project, pictures included.",
    ),
  ],
};
