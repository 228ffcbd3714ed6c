import { type ReactElement, useState } from "react";
import { useStore } from "zustand";
import type { UnreadableTranslation } from "#domain/localization/translations/TranslationCatalog.ts";
import { TextOverflowCheck } from "#domain/store/TextOverflowCheck.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { readPreference, writePreference } from "#page/lib/preferences.ts";
import { StatusBanner } from "../Shell.tsx";
import type { EditorStore } from "../store/EditorStore.ts";

/** The cells of which the user has been told, in any project. */
const KEY = "unreadableTranslations";
const MOST_NAMED = 5;

/** Tells once of each translation that another program wrote and that can't be shown. */
export function UnreadableTranslations({
  store,
}: {
  readonly store: EditorStore;
}): ReactElement | null {
  const unreadable = useStore(store, (state) => state.unreadableTranslations) ?? [];
  const [told, setTold] = useState(toldCells);
  const news = unreadable.filter((translation) => !told.includes(cellOf(translation)));
  if (news.length === 0) return null;
  const names = news.slice(0, MOST_NAMED).map(({ text, language }) => `${text} (${language})`);
  if (news.length > MOST_NAMED) names.push("…");
  const dismiss = () => {
    const cells = [...toldCells(), ...news.map(cellOf)];
    writePreference(KEY, cells);
    setTold(cells);
  };
  return (
    <StatusBanner
      message={t(
        "These translations in “translations.xcstrings” vary with a number or a device. They are kept there, but can't be shown here: %@",
        names.join(", "),
      )}
      onDismiss={dismiss}
    />
  );
}

function toldCells(): readonly unknown[] {
  const stored = readPreference(KEY);
  return Array.isArray(stored) ? stored : [];
}

function cellOf({ key, code }: UnreadableTranslation): string {
  return TextOverflowCheck.cell(key, code);
}
