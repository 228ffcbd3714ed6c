import type { ReactElement } from "react";
import type { Point } from "#domain/core/geometry.ts";
import type { LocaleState, ScreenshotRow } from "#domain/document/records.ts";
import type { EditorStore } from "../store/EditorStore.ts";
import type { RowMenuRequest, RowParts } from "./rowParts.ts";
import { ShapeContextMenu } from "../canvas/shapeMenu/ShapeContextMenu.tsx";

/** What a row shows above the page, one at a time. The header shows the row's menu. */
export type Popup =
  | { readonly kind: "rowMenu"; readonly request: RowMenuRequest }
  | { readonly kind: "shapeMenu"; readonly shapeId: string; readonly at: Point }
  | { readonly kind: "svgDialog"; readonly shapeId: string }
  | { readonly kind: "folderImport"; readonly folder: FileSystemDirectoryEntry };

interface RowPopupProps {
  readonly popup: Popup;
  /** As the viewed language shows it. */
  readonly row: ScreenshotRow;
  readonly localeState: LocaleState;
  readonly store: EditorStore;
  readonly parts: RowParts;
  readonly onPickImage: (shapeId: string) => void;
  readonly onReplaceSvg: (shapeId: string) => void;
  readonly onClose: () => void;
}

export function RowPopup(props: RowPopupProps): ReactElement | null {
  const { popup, row, store, parts, onClose } = props;
  if (popup.kind === "rowMenu") return null;
  if (popup.kind === "folderImport") {
    const { FolderImport } = parts;
    return FolderImport ? (
      <FolderImport store={store} rowId={row.id} folder={popup.folder} onClose={onClose} />
    ) : null;
  }
  // The shape may have been deleted meanwhile.
  const shape = row.shapes.find(({ id }) => id === popup.shapeId);
  if (!shape) return null;
  if (popup.kind === "shapeMenu") {
    return (
      <ShapeContextMenu
        row={row}
        shape={shape}
        localeState={props.localeState}
        at={popup.at}
        onReplaceImage={() => props.onPickImage(shape.id)}
        onReplaceSvg={parts.SvgDialog && (() => props.onReplaceSvg(shape.id))}
        onClose={onClose}
      />
    );
  }
  const { SvgDialog } = parts;
  return SvgDialog ? (
    <SvgDialog
      replacing={shape}
      onConfirm={(markup, size, color) =>
        store.getState().replaceSvg(row.id, shape.id, markup, size, color)
      }
      onClose={onClose}
    />
  ) : null;
}
