import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { LocaleState } from "#domain/document/LocaleState.ts";
import type { LocaleDefinition } from "#domain/document/LocaleState.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { LocaleEditing } from "#domain/localization/LocaleEditing.ts";
import { CatalogMemory } from "#domain/localization/translations/CatalogMemory.ts";
import { type CatalogFile, mergeCatalog } from "#domain/localization/translations/mergeCatalog.ts";
import { PageTranslations } from "#domain/localization/translations/PageTranslations.ts";
import { TranslationCatalog } from "#domain/localization/translations/TranslationCatalog.ts";
import { TranslationReuse } from "#domain/localization/translations/TranslationReuse.ts";
import { RichText } from "#domain/text/RichText.ts";
import type { Editing } from "./editing.ts";
import { openTexts } from "./openTexts.ts";

/**
 * A base text as it is typed, bit by bit. Until something else is edited, each bit goes into the document
 * from before the first one: half a word would take the style of its neighbour or lose its own.
 */
interface TypedBaseText {
  readonly shapeId: string;
  readonly from: ProjectData;
  readonly to: ProjectData;
}

/** Edits of the project's languages and translations. */
export function createLocaleActions(editing: Editing) {
  const { get, set, apply, applyEdit, show, revise, scheduleSave } = editing;
  let typed: TypedBaseText | undefined;

  /** Saved with the project, but no undo step: it changes what one looks at. */
  function setActiveLocale(code: string): void {
    // An open burst or text edit lands in the language in which it was made.
    get().commitPendingEdits();
    const { document } = get();
    const shown = LocaleEditing.setActive(document, code);
    if (shown !== document) show(shown);
  }

  function cycleLocale(forward: boolean): void {
    const state = ProjectData.resolvedLocaleState(get().document);
    const code = LocaleEditing.cycled(state, forward);
    if (code !== undefined) setActiveLocale(code);
  }

  function updateBaseText(rowId: string, shapeId: string, text: string): void {
    applyEdit("base-text", "Edit Base Text", true, (data) => {
      const from = typed?.shapeId === shapeId && typed.to === data ? typed.from : data;
      const base = LocaleState.baseLocaleCode(ProjectData.resolvedLocaleState(from));
      const edit = (shape: CanvasShapeModel) => RichText.reworded(shape, text);
      const to = DocumentEditing.updateShape(from, rowId, shapeId, edit, base);
      typed = { shapeId, from, to };
      return to;
    });
  }

  function updateTranslationText(shapeId: string, localeCode: string, text: string): void {
    applyEdit("translation", "Edit Translation", true, (data) =>
      LocaleEditing.setTranslation(data, shapeId, localeCode, text),
    );
  }

  function resetTranslationText(shapeId: string, localeCode: string): void {
    apply("Reset Translation", (data) => LocaleEditing.resetTranslation(data, shapeId, localeCode));
  }

  /** Takes in what other programs wrote into the catalog: no undo step. */
  function mergeTranslations(file: CatalogFile): void {
    const { document, catalogMemory } = get();
    const open = openTexts(get());
    const { edit, memory } = mergeCatalog(document, file, catalogMemory, open);
    const unreadableTranslations = TranslationCatalog.unreadable(document, file.text);
    set({ catalogMemory: memory, unreadableTranslations });
    revise(edit);
    saveTranslations();
  }

  /** Unless the catalog has them all. */
  function saveTranslations(): void {
    const { document, catalogMemory } = get();
    const open = openTexts(get());
    const written = CatalogMemory.written(catalogMemory, PageTranslations.of(document), open);
    const isMerged = CatalogMemory.mergedVersion(catalogMemory, open) === catalogMemory.version;
    if (written !== catalogMemory || !isMerged) scheduleSave(false);
  }

  /** Until he leaves its field, the text is left alone, in the catalog as well. */
  function typeInField(cell: string): () => void {
    set({ typedText: cell });
    return () => {
      if (get().typedText !== cell) return;
      set({ typedText: undefined });
      saveTranslations();
    };
  }

  return {
    setActiveLocale,
    cycleLocale,
    addLocale: (locale: LocaleDefinition): void =>
      apply("Add Language", (data) => LocaleEditing.add(data, locale)),
    removeLocale: (code: string): void =>
      apply("Remove Language", (data) => LocaleEditing.remove(data, code)),
    moveLocale: (from: number, to: number): void =>
      apply("Reorder Language", (data) => LocaleEditing.move(data, from, to)),
    setBaseLocale: (code: string): void =>
      apply("Set Base Language", (data) => LocaleEditing.setBase(data, code)),
    resetActiveLocale: (): void =>
      apply("Reset Language to Base", (data) =>
        LocaleEditing.reset(data, ProjectData.resolvedLocaleState(data).activeLocaleCode),
      ),
    updateBaseText,
    updateTranslationText,
    resetTranslationText,
    resetAllTranslations: (shapeIds: ReadonlySet<string>): void =>
      apply("Reset All Translations", (data) => TranslationReuse.resetAll(data, shapeIds)),
    linkTranslation: (shapeId: string, targetKey: string): void =>
      apply("Reuse Translation", (data) => TranslationReuse.link(data, shapeId, targetKey)),
    unlinkTranslation: (shapeId: string): void =>
      apply("Stop Reusing Translation", (data) =>
        TranslationReuse.unlink(data, new Set([shapeId])),
      ),
    mergeTranslations,
    typeInField,
  };
}
