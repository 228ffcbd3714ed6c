/*
 * Connects the fill editor to the background of a row or of one of its screenshots. Style, colour,
 * gradient and blur travel as functions through `update`, while picked, removed and reset pictures
 * go straight to the store's actions under `rowId` and `templateId`. The active language comes
 * from the store's document and decides whether the picture is offered as one that a language can
 * override.
 */
import type { ReactElement } from "react";
import { useStore } from "zustand";
import { failureText } from "#domain/core/failureText.ts";
import type * as records from "#domain/document/fills/BackgroundFields.ts";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import { LocaleState } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { SliderRow } from "#page/ui/controls/Slider.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import { isSvgFile, svgFromFile } from "../svg/svgFiles.ts";
import { BackgroundEditor } from "./BackgroundEditor.tsx";

/** An edit that works on a row as on a screenshot. */
export type BackgroundEdit = <Background extends records.BackgroundFields>(
  background: Background,
) => Background;

interface BackgroundFieldsProps {
  readonly store: EditorStore;
  readonly rowId: string;
  /** Without it the background is the row's. */
  readonly templateId?: string;
  /** The row or the screenshot, of which the background is shown. */
  readonly background: records.BackgroundFields;
  /**
   * Takes a function instead of a finished background, so that the owner can run it on the
   * background it holds at that moment and not on the one displayed here.
   */
  readonly update: (edit: BackgroundEdit, continuous: boolean) => void;
}

/** The fill editor for the background of a row or of one screenshot, with its blur. */
export function BackgroundFields(props: BackgroundFieldsProps): ReactElement {
  const { store, rowId, templateId, background, update } = props;
  const localeState = useStore(store, ({ document }) => ProjectData.resolvedLocaleState(document));
  // Read without a subscription, since only the actions are used from it. What is displayed comes
  // from the props and from the subscription above.
  const actions = store.getState();
  const { backgroundImageConfig, backgroundStyle, backgroundBlur } = background;
  const localeCode = localeState.activeLocaleCode;

  // An SVG is read into markup and stored as text; any other file is handed over as it is.
  const pickImage = async (file: File) => {
    if (!isSvgFile(file)) {
      await actions.setBackgroundImage(rowId, templateId, file);
      return;
    }
    try {
      const { markup } = await svgFromFile(file);
      actions.setBackgroundSvg(rowId, templateId, markup);
    } catch (error) {
      // Reached when the file can't be read as an SVG and also when storing the markup throws.
      actions.reportEditError(`Couldn't use the SVG: ${failureText(error)}`);
    }
  };

  // The editor knows only a `Fill`, so the background is converted on the way in and merged back
  // on the way out. A style change replaces `backgroundStyle` alone and leaves the other settings
  // in place. Blur is edited beside the fill and is hidden for a plain colour.
  return (
    <>
      <BackgroundEditor
        acceptsSvg
        fill={Fill.ofBackground(background)}
        onStyle={(style) => update((edited) => ({ ...edited, backgroundStyle: style }), false)}
        onChange={(fill, continuous) =>
          update((edited) => Fill.ontoBackground(edited, fill), continuous)
        }
        onPickImage={(file) => void pickImage(file)}
        onRemoveImage={() => actions.removeBackgroundImage(rowId, templateId)}
        localeImage={
          LocaleState.isBaseLocale(localeState)
            ? undefined
            : {
                localeCode,
                languageName: LocaleState.languageLabel(localeState),
                baseLanguageName: LocaleState.languageLabel(
                  localeState,
                  LocaleState.baseLocaleCode(localeState),
                ),
                isOverridden: BackgroundImageConfig.hasLocaleImage(
                  backgroundImageConfig,
                  localeCode,
                ),
                onReset: () => actions.resetBackgroundImageOverride(rowId, templateId),
              }
        }
      />
      {backgroundStyle !== "color" && (
        <SliderRow
          label={t("Blur")}
          value={backgroundBlur}
          min={0}
          max={100}
          onChange={(blur) => update((edited) => ({ ...edited, backgroundBlur: blur }), true)}
        />
      )}
    </>
  );
}
