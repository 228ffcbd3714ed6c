import { t } from "#page/lib/interfaceLanguage.ts";
import { bullet, heading, type HelpTopic, tip } from "../HelpTopic.ts";

export const devices: HelpTopic = {
  id: "devices",
  title: t("Devices & Frames"),
  icon: "device",
  heading: t("Devices & Frames"),
  subtitle: t("Your app's screens inside the devices they run on."),
  seeAlso: ["shapes", "importing", "rows"],
  blocks: [
    heading("Choosing a device"),
    bullet(
      "Select a device and open the picker in the bar. It lists iPhone, iPad, Mac, Apple Watch and Android devices; type to find a model by its name.",
    ),
    bullet("The round swatches change the color of the frame, where the model has several."),
    bullet("The two rectangles turn the device upright or on its side."),
    bullet("**Change Device** in the right-click menu does the same from the canvas."),
    heading("Kinds of frames"),
    bullet("**Generic devices** are drawn in one color, which you choose."),
    bullet("**Models** are detailed pictures of the device."),
    bullet(
      "**3D devices** can be turned in space. **Rotation, material, and lighting** sets how they stand and shine.",
    ),
    bullet("**Invisible** shows the screen alone, with rounded corners."),
    heading("Putting screens in"),
    bullet("Drop a picture onto a device, or double-click the device to choose one."),
    bullet(
      "Dropped beside all devices, a picture that is an app's screen gets a device of its own, of the kind that its size belongs to.",
    ),
    tip(
      "**Devices ▸ Change All To** in the row's menu gives all devices of a row another frame at once. Its new screenshots get that, too.",
    ),
  ],
};
