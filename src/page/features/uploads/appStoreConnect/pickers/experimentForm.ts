import { t } from "#page/lib/interfaceLanguage.ts";

/** Stands in a list for what is yet to be made; no id of the store is empty. */
export const NEW = "";

/** The width in pixels. */
export const LABEL_WIDTH = 120;

export function experimentNote(): string {
  return t(
    "Each upload fills one treatment with the rows you choose next. An experiment holds up to 3; upload again to add another. Nothing goes live until Apple approves the experiment and you start it.",
  );
}
