import { t } from "#page/lib/interfaceLanguage.ts";
import { bullet, heading, type HelpTopic, paragraph, tip } from "../HelpTopic.ts";

export const googlePlay: HelpTopic = {
  id: "googlePlay",
  title: t("Google Play"),
  icon: "upload",
  heading: t("Google Play"),
  subtitle: t("Upload screenshots to your store listing."),
  seeAlso: ["exporting", "settings"],
  blocks: [
    heading("Once: a service account"),
    bullet(
      "1. In the Google Cloud console, enable the Google Play Android Developer API, make a service account and download its JSON key.",
    ),
    bullet("2. In the Play Console, invite the account and let it edit your app's store listing."),
    bullet(
      "3. In **Settings ▸ Google Play**, click **Import .json File…**, then **Test Connection**.",
    ),
    paragraph("The key is encrypted with your account on this computer."),
    heading("Uploading"),
    bullet("Choose **Upload to Google Play…** in the menu beside **Export…**."),
    bullet("Enter the package name of your app, such as `com.example.app`."),
    bullet("Choose rows and languages, and as what each row is uploaded: phone, tablet, watch…"),
    bullet(
      "The screenshots of the chosen kinds and languages are replaced. Others in the listing stay.",
    ),
    bullet(
      "**Send changes to review** hands the new listing to Google at once. Without it, the changes wait in the Play Console.",
    ),
    paragraph("If an upload fails or is cancelled, the listing stays as it was."),
    heading("By an agent"),
    paragraph(
      "With **Settings ▸ Automation** switched on, an AI agent can preview an upload with `preview_play_upload` and make it with `upload_play_screenshots`.",
    ),
    tip("**Demo Mode** in the settings walks through an upload without sending anything."),
  ],
};
