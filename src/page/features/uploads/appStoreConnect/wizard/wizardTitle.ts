/*
 * Turns the flow's mode into a translated title; a mode other than "screenshots" gets the metadata
 * title.
 */
import type { ASCFlowMode } from "#domain/appStoreConnect/uploadPlan/ASCFlowMode.ts";
import { t } from "#page/lib/interfaceLanguage.ts";

/** Also names what opens the wizard. */
export function wizardTitle(mode: ASCFlowMode): string {
  return mode === "screenshots" ? t("Sync App Store Screenshots") : t("Update App Store Metadata");
}
