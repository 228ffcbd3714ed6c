import { shownKeys } from "#page/lib/commandKeys.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { bullet, heading, type HelpTopic } from "../HelpTopic.ts";

export const settings: HelpTopic = {
  id: "settings",
  title: t("Settings & Defaults"),
  icon: "settings",
  heading: t("Settings & Defaults"),
  subtitle: t("Open them with %@ at any time.", shownKeys("settings")),
  seeAlso: ["exporting"],
  blocks: [
    heading("General"),
    bullet("**Language** — of the interface. It changes at the next start."),
    bullet("**Appearance** — light, dark, or as your system is."),
    bullet("**Default screenshot size** — of new rows."),
    bullet("**Default device frame** — of the devices in new rows."),
    bullet("**Screenshots per new row** — from one to ten."),
    bullet("**Ask before deleting rows and screenshots** — both can be undone either way."),
    bullet("**Project order** — by creation date or by name."),
    bullet(
      "**Edit selected shapes in the inspector** — moves the properties from the bar into the sidebar.",
    ),
    bullet("**Default zoom level** — where `Ctrl+0` leads back to."),
    bullet("**Project storage** and **Backup** — open the library, and save it as a zip file."),
    bullet("**Copy Diagnostics** — what support asks for."),
    heading("Export"),
    bullet("**Export folder** — where exports go without asking."),
    bullet("**Format** — PNG or JPEG."),
    bullet("**File layout** — Standard, or as the fastlane tools want it."),
    bullet("**Custom filename suffix** — at the end of every file's name."),
    bullet("**Reveal in Explorer after export** — opens the folder when an export is done."),
    heading("The others"),
    bullet("**Automation** — lets AI agents drive the application while it runs."),
    bullet("**Google Play** and **App Store Connect** — the accounts for uploads."),
    bullet("**Attributions** — the works of others that Zentarro contains."),
    bullet("**About** — the version, and updates where the application updates itself."),
  ],
};
