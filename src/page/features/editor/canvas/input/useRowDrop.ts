import { type DragEvent, useState } from "react";
import { failureText } from "#domain/core/failureText.ts";
import type { Point } from "#domain/core/geometry.ts";
import { useEditor } from "#page/features/editor/EditorContext.ts";
import { droppedFolder } from "#page/features/editor/import/FolderItem.ts";
import { LocaleFolderImportDialog } from "#page/features/editor/import/LocaleFolderImportDialog.tsx";
import type { EditorStore } from "#page/features/editor/store/EditorStore.ts";
import { isSvgFile, svgFromFile } from "#page/features/editor/svg/svgFiles.ts";
import { fileDropHandlers } from "#page/lib/fileDropHandlers.ts";
import { isDecodableImage } from "#page/lib/imageFiles.ts";
import type { CanvasTargets } from "./canvasTargets.ts";

/** How far each further artwork of a drop lies from the one before, in row units. */
const SVG_CASCADE = 60;
const SVG_FAILURE = "Couldn't add the SVG: ";

interface RowDropOptions {
  readonly store: EditorStore;
  readonly rowId: string;
  readonly targets: CanvasTargets;
}

/** Takes the files that are dropped on a row's canvas. */
export function useRowDrop({ store, rowId, targets }: RowDropOptions) {
  /** The shape into which the dragged picture would go. */
  const [targetId, setTargetId] = useState<string>();
  const { openDialog } = useEditor();
  const actions = store.getState();
  const placeOf = ({ currentTarget, clientX, clientY }: DragEvent) =>
    targets.mapping(currentTarget)(clientX, clientY);

  function onOver(event: DragEvent): void {
    const hasPicture = Array.from(event.dataTransfer.items).some(
      (item) => item.kind === "file" && isDecodableImage(item),
    );
    setTargetId(hasPicture ? targets.imageTargetAt(placeOf(event))?.id : undefined);
  }

  function onDrop(event: DragEvent): void {
    const folder = onlyFolder(event.dataTransfer);
    if (folder) {
      openDialog(LocaleFolderImportDialog, { rowId, folder: droppedFolder(folder) });
      return;
    }
    // The next keys are for what was dropped, as after a press, unless they go on writing a text.
    if (event.currentTarget instanceof HTMLElement && !store.getState().textEdit) {
      event.currentTarget.focus({ preventScroll: true });
    }
    const files = Array.from(event.dataTransfer.files);
    const artwork = files.filter(isSvgFile);
    const pictures = files.filter(isDecodableImage);
    // Its reading tells why a file of another kind can't be used.
    if (pictures.length + artwork.length === 0) pictures.push(...files.slice(0, 1));
    const place = placeOf(event);
    const [first] = pictures;
    const target = first && targets.imageTargetAt(place);
    // A phone that gets several is where they begin.
    const fillsRow = pictures.length > 1 && target?.type !== "image";
    if (target && !fillsRow) {
      void actions.setShapeImage(rowId, target.id, first);
      return;
    }
    void addSvgs(artwork, place);
    if (fillsRow) void actions.importScreenshots(rowId, pictures, target?.id);
    else if (first) void actions.addImageShape(rowId, place, first);
  }

  async function addSvgs(files: readonly File[], { x, y }: Point): Promise<void> {
    if (files.length > 0 && store.getState().editError?.startsWith(SVG_FAILURE)) {
      actions.dismissEditError();
    }
    for (const [index, file] of files.entries()) {
      try {
        const { markup, size } = await svgFromFile(file);
        const shift = SVG_CASCADE * index;
        const center = { x: x + shift, y: y + shift };
        actions.dropSvg(markup, size, { rowId, center });
      } catch (error) {
        console.error("SVG drop failed", error);
        actions.reportEditError(SVG_FAILURE + failureText(error));
      }
    }
  }

  return { targetId, handlers: fileDropHandlers(onOver, () => setTargetId(undefined), onDrop) };
}

function onlyFolder({ items }: DataTransfer): FileSystemDirectoryEntry | undefined {
  const entry = items.length === 1 ? items[0]?.webkitGetAsEntry() : undefined;
  return entry?.isDirectory ? (entry as FileSystemDirectoryEntry) : undefined;
}
