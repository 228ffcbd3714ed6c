import { t } from "#page/lib/interfaceLanguage.ts";
import { PRIVACY_URL, SUPPORT_EMAIL, TERMS_URL, WEBSITE_URL } from "#shared/product.ts";
import { bullet, heading, type HelpBlock, type HelpTopic, paragraph, tip } from "../HelpTopic.ts";

/** Nothing for an address that doesn't exist yet. */
const line = (label: string, address: string): HelpBlock[] =>
  address === "" ? [] : [bullet(`**${label}** — ${address}`)];

const link = (label: string, url: string): HelpBlock[] =>
  url === "" ? [] : [bullet(`[${label}](${url})`)];

const legal = [...link("Privacy policy", PRIVACY_URL), ...link("Terms of service", TERMS_URL)];

export const support: HelpTopic = {
  id: "support",
  title: t("Support & Feedback"),
  icon: "mail",
  heading: t("Support & Feedback"),
  subtitle: t("Tell us what went wrong, or what you miss."),
  seeAlso: ["settings", "tips"],
  blocks: [
    heading("Contact"),
    ...line("E-mail", SUPPORT_EMAIL),
    ...link("zentarro.app", WEBSITE_URL),
    heading("Reporting a problem"),
    paragraph("These help us most:"),
    bullet("**Diagnostics** — from **Settings ▸ General ▸ Copy Diagnostics**."),
    bullet("**Steps** — what you did, what you expected, and what happened instead."),
    bullet("**The project** — a backup, if the problem shows in one project only."),
    ...(legal.length > 0 ? [heading("Legal"), ...legal] : []),
    tip("Diagnostics hold the version and the setup of the application, never your projects."),
  ],
};
