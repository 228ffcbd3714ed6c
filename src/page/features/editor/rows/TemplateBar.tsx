/*
 * Shows the buttons for one screenshot while they are near the view, and holds the two things they
 * can open: the question before a deletion and the preview. Both live in state here and not in the
 * buttons, so unmounting the buttons leaves them open. The buttons only report clicks; this
 * component turns them into store actions, an export or a change of its own state.
 */
import { memo, type ReactElement, useState } from "react";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { ScreenshotTemplate } from "#domain/document/rows/ScreenshotTemplate.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { appSettings } from "#page/settings/appSettings.ts";
import { ConfirmDialog } from "#page/ui/ConfirmDialog.tsx";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import { rowForRender, saveTemplatePng } from "../export/templateImages.ts";
import type { EditorStore } from "../store/EditorStore.ts";
import { TemplateButtons } from "./TemplateButtons.tsx";
import { TemplatePreview } from "./TemplatePreview.tsx";

interface TemplateBarProps {
  readonly store: EditorStore;
  readonly loader: ResourceLoader;
  readonly rowId: string;
  readonly template: ScreenshotTemplate;
  readonly localeCode: string;
  readonly index: number;
  readonly count: number;
  /** How many buttons there is room for: that changes with few steps of the zoom. */
  readonly slots: number;
  /** Whether its buttons can be seen, or almost. */
  readonly isNear: boolean;
}

/**
 * What is done with one screenshot: the buttons under it and what they open. That stays open when
 * the buttons leave the view.
 */
export const TemplateBar = memo(function TemplateBar(props: TemplateBarProps): ReactElement {
  const { store, loader, rowId, template, localeCode, index, count, slots, isNear } = props;
  const [isAsking, setIsAsking] = useState(false);
  // Undefined means closed. The row is taken once, at the click, and the preview gets that same
  // object until it closes, whatever is edited meanwhile.
  const [previewed, setPreviewed] = useState<ScreenshotRow>();
  const actions = store.getState();
  const { id } = template;

  // Clears the row selection first, then takes the row for this language with rowForRender.
  const preview = () => {
    actions.selectRow(undefined);
    setPreviewed(rowForRender(store, rowId, localeCode));
  };
  const remove = () => actions.removeTemplate(rowId, id);
  // The setting is read at the click and not while rendering, so a change to it counts from the
  // next click on. When it is off, the screenshot goes at once through the same remove that the
  // dialog confirms.
  const askToRemove = () => {
    if (appSettings.getState().confirmBeforeDeleting) setIsAsking(true);
    else remove();
  };

  return (
    <>
      {isNear && (
        <TemplateButtons
          {...{ store, rowId, template, localeCode, index, count, slots }}
          onPreview={preview}
          onSave={() => void saveTemplatePng(store, loader, rowId, id, localeCode)}
          onDelete={askToRemove}
        />
      )}
      {isAsking && (
        <ConfirmDialog
          title={t("Delete Screenshot")}
          message={t("Are you sure you want to delete this screenshot?")}
          confirmLabel={t("Delete")}
          onConfirm={remove}
          onClose={() => setIsAsking(false)}
        />
      )}
      {previewed && (
        <TemplatePreview
          row={previewed}
          localeCode={localeCode}
          startIndex={index}
          loader={loader}
          onClose={() => setPreviewed(undefined)}
        />
      )}
    </>
  );
});
