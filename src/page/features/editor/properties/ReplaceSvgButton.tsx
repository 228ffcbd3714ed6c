import type { ReactElement } from "react";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { TextButton } from "#page/ui/controls/layout.tsx";
import { useEditor } from "../EditorContext.ts";
import { SvgDialog } from "../svg/SvgDialog.tsx";

/** Gives an SVG shape of the selected row other artwork, in its place. */
export function ReplaceSvgButton({ shape }: { readonly shape: CanvasShapeModel }): ReactElement {
  const { store, openDialog } = useEditor();
  const replace = () =>
    openDialog(SvgDialog, {
      replacing: shape,
      onConfirm: (markup, naturalSize, color) => {
        const { selection, replaceSvg } = store.getState();
        if (selection.rowId === undefined) return;
        replaceSvg(selection.rowId, shape.id, markup, naturalSize, color);
      },
    });
  return (
    <TextButton icon="svg" onClick={replace}>
      {t("Replace SVG")}
    </TextButton>
  );
}
