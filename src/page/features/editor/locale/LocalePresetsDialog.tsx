import { type ReactElement, useRef, useState } from "react";
import { useStore } from "zustand";
import type { LocaleDefinition } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { LOCALE_PRESETS } from "#domain/localization/codes/localePresets.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { searchable } from "#page/lib/searchable.ts";
import { Button } from "#page/ui/Button.tsx";
import { TextField } from "#page/ui/controls/TextField.tsx";
import { Modal } from "#page/ui/Modal.tsx";
import { Told } from "#page/ui/Told.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import styles from "./languageDialogs.module.css";

interface LocalePresetsDialogProps {
  readonly store: EditorStore;
  readonly onClose: () => void;
}

/** The languages that the project doesn't have yet. It stays open, so that several can be added. */
export function LocalePresetsDialog({ store, onClose }: LocalePresetsDialogProps): ReactElement {
  const { locales } = useStore(store, (state) => ProjectData.resolvedLocaleState(state.document));
  const [search, setSearch] = useState("");
  const [told, setTold] = useState("");
  const searchField = useRef<HTMLInputElement>(null);
  const found = matching(search, locales);
  const add = (preset: LocaleDefinition) => {
    store.getState().addLocale(preset);
    setTold(`${t("Added")}: ${preset.label}`);
    if (found.length === 1) setSearch("");
    // The pressed button goes with its line. The next language can be typed over the last one.
    searchField.current?.select();
  };
  return (
    <Modal label={t("Add Language")} className={styles.presets} onDismiss={onClose}>
      <header className={styles.header}>
        <h2 className={styles.title}>{t("Add Language")}</h2>
        <TextField
          ref={searchField}
          selectOnOpen
          label={t("Search languages…")}
          placeholder={t("Search languages…")}
          value={search}
          onChange={setSearch}
          onEnter={() => {
            const named = namedLanguage(search);
            if (named && found.includes(named)) add(named);
            // What isn't added can be typed over, too.
            else searchField.current?.select();
          }}
        />
      </header>
      <ul className={styles.list}>
        {found.map((preset) => (
          <li key={preset.code} className={styles.line}>
            <span className={styles.code}>{preset.code}</span>
            <span className={styles.label}>{preset.label}</span>
            <span className={styles.space} />
            <Button size="tiny" aria-label={t("Add %@", preset.label)} onClick={() => add(preset)}>
              {t("Add")}
            </Button>
          </li>
        ))}
      </ul>
      <Told unseen>{told}</Told>
      <footer className={styles.footer}>
        <span className={styles.space} />
        <Button look="primary" onClick={onClose}>
          {t("Done")}
        </Button>
      </footer>
    </Modal>
  );
}

function matching(
  search: string,
  present: readonly LocaleDefinition[],
): readonly LocaleDefinition[] {
  const query = searchable(search.trim());
  return LOCALE_PRESETS.filter(
    ({ code, label }) =>
      !present.some((locale) => locale.code === code) &&
      (searchable(code).includes(query) || searchable(label).includes(query)),
  );
}

/**
 * The language whose code or name was typed, or the only one that begins so. Those that the project has count, too:
 * who types one of them means no other.
 */
function namedLanguage(search: string): LocaleDefinition | undefined {
  const query = searchable(search.trim());
  const names = ({ code, label }: LocaleDefinition) => [searchable(code), searchable(label)];
  const begun = LOCALE_PRESETS.filter((preset) =>
    names(preset).some((name) => name.startsWith(query)),
  );
  const whole = begun.find((preset) => names(preset).includes(query));
  return whole ?? (begun.length === 1 ? begun[0] : undefined);
}
