import { TranslationTableDialog } from "../translations/TranslationTableDialog.tsx";
import { type ReactElement, useEffect, useState } from "react";
import { useStore } from "zustand";
import { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { LocaleEditing } from "#domain/localization/LocaleEditing.ts";
import { type CommandId, isCommandId } from "#shared/commands.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { ConfirmDialog } from "#page/ui/ConfirmDialog.tsx";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { modalOpen } from "#page/ui/keyboardOwnership.ts";
import { Menu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import { useEditor } from "../EditorContext.ts";
import type { EditorStore } from "../store/EditorStore.ts";
import { copyLocalizationPrompt } from "./copyLocalizationPrompt.ts";
import { LocaleBanner } from "./LocaleBanner.tsx";
import styles from "./LocaleBar.module.css";
import { ManageLanguagesDialog } from "./ManageLanguagesDialog.tsx";

interface LocaleBarProps {
  readonly store: EditorStore;
  readonly projectId: string;
}

/** The project's languages, which of them is shown, and what the window's Language menu offers. */
export function LocaleBar({ store, projectId }: LocaleBarProps): ReactElement {
  const { openDialog } = useEditor();
  const document = useStore(store, (editor) => editor.document);
  const [isReverting, setIsReverting] = useState(false);

  const state = ProjectData.resolvedLocaleState(document);
  const { locales, activeLocaleCode } = state;
  const isBase = LocaleState.isBaseLocale(state);
  const language = LocaleState.languageLabel(state);
  const canRevert = LocaleEditing.activeHasOverrides(document);
  const progress = LocaleEditing.progress(document, activeLocaleCode);
  const hasTable = locales.length > 1;
  const canEditTranslations = hasTable && progress.total > 0;

  const revert = () => setIsReverting(true);
  const editTranslations = () => openDialog(TranslationTableDialog);
  const manageLanguages = () => openDialog(ManageLanguagesDialog);
  const copyPrompt = () => void copyLocalizationPrompt(store, projectId);

  useEffect(() => {
    host.setLanguageMenu({
      locales: locales.map(({ code, label }) => ({ code, label })),
      activeCode: activeLocaleCode,
      isBase,
      canRevert,
      canEditTranslations,
    });
  }, [locales, activeLocaleCode, isBase, canRevert, canEditTranslations]);
  useEffect(() => () => host.setLanguageMenu(null), []);
  useMenuCommands({
    manageLanguages,
    editTranslations,
    copyLocalizationPrompt: copyPrompt,
    revertLanguage: () => {
      if (LocaleEditing.activeHasOverrides(store.getState().document)) revert();
    },
  });

  return (
    <>
      <div data-tour="locale" className={styles.bar}>
        <Menu
          label={t("Language options")}
          width={200}
          align="start"
          trigger={<IconButton label={t("Language options")} icon="ellipsis" />}
        >
          {!isBase && (
            <MenuSection>
              <TextMenuItem destructive disabled={!canRevert} onClick={revert}>
                {t("Revert to Base Language…")}
              </TextMenuItem>
            </MenuSection>
          )}
          <MenuSection>
            {hasTable && (
              <TextMenuItem disabled={!canEditTranslations} onClick={editTranslations}>
                {t("Edit Translation Table…")}
              </TextMenuItem>
            )}
            <TextMenuItem onClick={manageLanguages}>{t("Manage Languages…")}</TextMenuItem>
          </MenuSection>
          <MenuSection>
            <TextMenuItem onClick={copyPrompt}>{t("Copy AI Localization Prompt")}</TextMenuItem>
          </MenuSection>
        </Menu>
        {locales.map(({ code, label }, index) => {
          const isShown = code === activeLocaleCode;
          return (
            <Tip key={code} label={index === 0 ? `${label} — ${t("Base language")}` : label}>
              <Button
                size="tiny"
                look={isShown ? "primary" : "ghost"}
                // What one reads comes first: who controls the page by voice says that.
                aria-label={`${code.toUpperCase()}, ${label}`}
                aria-pressed={isShown}
                onClick={() => store.getState().setActiveLocale(code)}
              >
                {code.toUpperCase()}
              </Button>
            </Tip>
          );
        })}
        <IconButton label={t("Add Language…")} icon="plus" onClick={manageLanguages} />
      </div>
      {!isBase && (
        <LocaleBanner
          language={language}
          progress={progress}
          canRevert={canRevert}
          onRevert={revert}
          onEditTranslations={canEditTranslations ? editTranslations : undefined}
        />
      )}
      {isReverting && (
        <ConfirmDialog
          title={t("Reset all %@ text and image overrides?", language)}
          message={t(
            "This removes all translated text and language-specific image overrides for %@, so the project uses the base language text and images again.",
            language,
          )}
          confirmLabel={t("Revert to Base")}
          onConfirm={() => store.getState().resetActiveLocale()}
          onClose={() => setIsReverting(false)}
        />
      )}
    </>
  );
}

/** Carries out commands of the Language menu, dropping those that come while a dialog is open. */
function useMenuCommands(actions: Partial<Record<CommandId, () => void>>): void {
  useEffect(() =>
    host.onMenuCommand((command) => {
      if (isCommandId(command) && !modalOpen()) actions[command]?.();
    }),
  );
}
