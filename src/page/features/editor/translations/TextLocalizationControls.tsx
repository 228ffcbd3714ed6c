import type { ReactElement, SyntheticEvent } from "react";
import { flushSync } from "react-dom";
import { useStore } from "zustand";
import { LocaleState } from "#domain/document/LocaleState.ts";
import type { LocaleDefinition, ShapeLocaleOverride } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { cellOf } from "#domain/localization/translations/PageTranslations.ts";
import { TranslationReuse } from "#domain/localization/translations/TranslationReuse.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Stack, TextButton } from "#page/ui/controls/layout.tsx";
import { useEditor } from "../EditorContext.ts";
import { ManageLanguagesDialog } from "../locale/ManageLanguagesDialog.tsx";
import { commitTranslation } from "./commitTranslation.ts";
import { FormattedMark, FormattedText } from "./FormattedText.tsx";
import { isResetKey } from "./isResetKey.ts";
import { ReuseMenu } from "./ReuseMenu.tsx";
import styles from "./textLocalization.module.css";
import { TranslationTableDialog } from "./TranslationTableDialog.tsx";
import { TranslationTextEditor } from "./TranslationTextEditor.tsx";

interface TextLocalizationControlsProps {
  readonly shapeId: string;
  readonly onClose: () => void;
}

/** The text of a shape in every language, and whose text it shares. */
export function TextLocalizationControls(
  props: TextLocalizationControlsProps,
): ReactElement | null {
  const { shapeId, onClose } = props;
  const { store, openDialog } = useEditor();
  const document = useStore(store, (state) => state.document);
  const shape = document.rows
    .flatMap(({ shapes }) => shapes)
    .find(({ id, type }) => id === shapeId && type === "text");
  if (!shape) return null;
  const localeState = ProjectData.resolvedLocaleState(document);
  const [base, ...others] = localeState.locales;
  const ids = new Set([shapeId]);
  return (
    <Stack>
      <div>
        <div className={styles.language}>{base?.label}</div>
        <div dir="auto" className={styles.baseText}>
          {shape.text?.trim() ? shape.text : t("Untitled text")}
        </div>
      </div>
      <ul className={styles.languages}>
        {others.map((locale) => (
          <Translation
            key={locale.code}
            shape={shape}
            locale={locale}
            override={LocaleService.mergedOverride(shape, locale.code, localeState)}
          />
        ))}
      </ul>
      <div className={styles.actions}>
        <ReuseMenu shape={shape} document={document} />
        {LocaleState.isBaseLocale(localeState) && (
          <TextButton
            className={styles.destructive}
            disabled={!TranslationReuse.hasOverrides(document, ids)}
            onClick={() => store.getState().resetAllTranslations(ids)}
          >
            {t("Reset All Translations")}
          </TextButton>
        )}
      </div>
      <div className={styles.actions}>
        <button
          type="button"
          className={styles.link}
          onClick={() => {
            onClose();
            openDialog(TranslationTableDialog);
          }}
        >
          {t("Edit Translation Table…")}
        </button>
        <button
          type="button"
          className={styles.link}
          onClick={() => {
            onClose();
            openDialog(ManageLanguagesDialog);
          }}
        >
          {t("Manage Languages…")}
        </button>
      </div>
    </Stack>
  );
}

interface TranslationProps {
  readonly shape: CanvasShapeModel;
  readonly locale: LocaleDefinition;
  readonly override: ShapeLocaleOverride;
}

function Translation({ shape, locale, override }: TranslationProps): ReactElement {
  const { store } = useEditor();
  const { code, label } = locale;
  const hasTranslation = LocaleService.hasTextContent(override);
  const reset = (event: SyntheticEvent) => {
    const item = event.currentTarget.closest("li");
    flushSync(() => store.getState().resetTranslationText(shape.id, code));
    // What had the focus may go with the translation, and the next key would reach the canvas.
    item?.querySelector("textarea")?.focus();
  };
  const textLabel = t("%@ translation", label);
  return (
    <li
      onKeyDown={(event) => {
        if (hasTranslation && isResetKey(event)) reset(event);
      }}
    >
      <div className={styles.heading}>
        <span className={styles.language}>{label}</span>
        {hasTranslation && (
          <IconButton
            tabIndex={-1}
            label={t("Reset %@ translation", label)}
            icon="reset"
            iconSize={12}
            onClick={reset}
          />
        )}
      </div>
      {LocaleService.hasFormattedText(override) ? (
        <>
          <FormattedText label={textLabel} override={override} className={styles.formatted} />
          <FormattedMark />
        </>
      ) : (
        <TranslationTextEditor
          store={store}
          cell={cellOf(LocaleService.textTranslationKey(shape), code)}
          label={textLabel}
          placeholder={t("Same as base language")}
          autoFocus={false}
          value={override.text ?? ""}
          onCommit={(text) => commitTranslation(store, shape.id, code, text)}
        />
      )}
    </li>
  );
}
