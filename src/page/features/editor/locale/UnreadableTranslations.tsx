/*
 * Shows one banner at a time for the translations that the store lists as unreadable, and keeps
 * what was dismissed in a preference, as cells made of key and code. The first untold translation
 * decides what the banner is about. Dismissing stores the cells of that news alone, so the next
 * render goes on to what is left, or shows nothing.
 */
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
  const untold = unreadable.filter((translation) => !told.includes(cellOf(translation)));
  const [first] = untold;
  if (!first) return null;
  const { ownCode } = first;
  // One banner tells one kind of news. If the first and third have no `ownCode` and the second has
  // one, the first banner names the first and third, and the second waits for the next.
  const news = untold.filter((other) =>
    ownCode === undefined ? other.ownCode === undefined : other.code === first.code,
  );
  const dismiss = () => {
    // The preference is read again instead of taking `told`, so that cells stored in the meantime
    // aren't overwritten.
    const cells = [...toldCells(), ...news.map(cellOf)];
    writePreference(KEY, cells);
    setTold(cells);
  };
  return (
    <StatusBanner
      message={
        ownCode === undefined
          ? t(
              "These translations in “translations.xcstrings” vary with a number or a device. They are kept there, but can't be shown here: %@",
              namesOf(news),
            )
          : t(
              "“translations.xcstrings” has translations under “%@”. They are kept there, but can't be shown here: in this project, the code of the language is “%@”.",
              first.code,
              ownCode,
            )
      }
      onDismiss={dismiss}
    />
  );
}

function namesOf(translations: readonly UnreadableTranslation[]): string {
  const names = translations
    .slice(0, MOST_NAMED)
    .map(({ text, language }) => `${text} (${language})`);
  // Of seven translations, five are named, followed by the ellipsis.
  if (translations.length > MOST_NAMED) names.push("…");
  return names.join(", ");
}

/**
 * A stored value that is no array counts as nothing told: the banner then shows again instead of
 * failing.
 */
function toldCells(): readonly unknown[] {
  const stored = readPreference(KEY);
  return Array.isArray(stored) ? stored : [];
}

function cellOf({ key, code }: UnreadableTranslation): string {
  return TextOverflowCheck.cell(key, code);
}
