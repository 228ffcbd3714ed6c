import {
  memo,
  type MouseEvent,
  type ReactElement,
  useCallback,
  useMemo,
  useRef,
  useState,
} from "react";
import { useStore } from "zustand";
import type { Point } from "#domain/core/geometry.ts";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { isOwnEvent } from "#page/lib/isOwnEvent.ts";
import { editorZoom } from "#page/settings/editorZoom.ts";
import { isTextEntry } from "#page/ui/keyboardOwnership.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import styles from "../canvas/canvas.module.css";
import { displayScale } from "../canvas/drawing/displayScale.ts";
import { canvasTargets } from "../canvas/input/canvasTargets.ts";
import { PREVIEW_TILE_GAP, RowPreview } from "../canvas/RowPreview.tsx";
import { RowStrip } from "../canvas/RowStrip.tsx";
import { ShapeContextMenu } from "../canvas/shapeMenu/ShapeContextMenu.tsx";
import { useRowViewport } from "../canvas/useRowViewport.ts";
import { DashedAddButton } from "../DashedAddButton.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import { useShapeImagePicker } from "../useShapeImagePicker.ts";
import { RowBars } from "./RowBars.tsx";
import { RowHeader } from "./RowHeader.tsx";
import type { RowMenuRequest } from "./RowMenu.tsx";
import { useRowPlace } from "./useRowPlace.ts";

interface RowViewProps {
  /** The row as stored, in the base language. */
  readonly row: ScreenshotRow;
  readonly localeState: LocaleState;
  readonly store: EditorStore;
  readonly loader: ResourceLoader;
  /** The row's place among the project's. */
  readonly index: number;
  readonly isLast: boolean;
}

/** The menu that is open in a row. The header shows the row's own. */
type OpenMenu =
  | { readonly kind: "row"; readonly request: RowMenuRequest }
  | { readonly kind: "shape"; readonly shapeId: string; readonly at: Point };

/** One row of the project: its header, its canvas and the bar under each screenshot. */
export const RowView = memo(function RowView(props: RowViewProps): ReactElement {
  const { localeState, store, loader, index } = props;
  const localeCode = localeState.activeLocaleCode;
  const zoom = useStore(editorZoom, ({ level }) => level);
  const isSelected = useStore(store, ({ selection }) => selection.rowId === props.row.id);
  const isPreviewing = useStore(store, ({ previewingRows }) => previewingRows.has(props.row.id));
  const row = useMemo(
    () => LocaleService.resolveRow(props.row, localeCode, localeState),
    [props.row, localeCode, localeState],
  );
  const overriddenIds = useMemo(
    () => LocaleService.overriddenShapeIds(props.row, localeCode, localeState),
    [props.row, localeCode, localeState],
  );
  const scale = displayScale(row.templateHeight, zoom);
  const templateWidth = row.templateWidth * scale;

  const section = useRef<HTMLElement>(null);
  const scroller = useRef<HTMLDivElement>(null);
  const strip = useRef<HTMLDivElement>(null);
  const { onScroll, hold } = useRowPlace({
    section,
    scroller,
    pitch: templateWidth + (isPreviewing ? PREVIEW_TILE_GAP * zoom : 0),
    index,
    isCollapsed: row.isCollapsed,
    isPreviewing,
    isSelected,
    templateCount: row.templates.length,
  });
  useRowViewport({ store, rowId: row.id, displayScale: scale, templateWidth, scroller, strip });
  const targets = useMemo(
    () => canvasTargets(row, scale, () => store.getState().gesture?.preview),
    [row, scale, store],
  );
  const imagePicker = useShapeImagePicker(store, t("Choose image file"));
  const pickImage = (shapeId: string) => imagePicker.open(row.id, shapeId);
  const [menu, setMenu] = useState<OpenMenu>();
  /** A menu may close after another one has opened. */
  const closeMenu = (kind: OpenMenu["kind"]) =>
    setMenu((current) => (current?.kind === kind ? undefined : current));
  // The same from render to render, which spares the header each step of the zoom.
  const [closeRowMenu] = useState(() => () => closeMenu("row"));
  const move = useCallback(
    (up: boolean) => {
      if (section.current) hold(section.current);
      store.getState().moveRow(props.row.id, up);
    },
    [store, props.row.id, hold],
  );
  // The shape may have been deleted meanwhile.
  const menuShape = menu?.kind === "shape" && row.shapes.find(({ id }) => id === menu.shapeId);

  /** A menu for what is selected stays for that: nothing that lands meanwhile takes its place. */
  function menuForShape(shapeId: string, at: Point): OpenMenu {
    const { selection, pressShape } = store.getState();
    if (selection.shapeIds.has(shapeId)) pressShape(row.id, shapeId);
    return { kind: "shape", shapeId, at };
  }

  function menuForSelection(canvas: Element): OpenMenu | undefined {
    const { selection } = store.getState();
    const shape = row.shapes.find(({ id }) => isSelected && selection.shapeIds.has(id));
    if (!shape) return undefined;
    const { left, top } = canvas.getBoundingClientRect();
    const x = left + (shape.x + shape.width / 2) * scale;
    const y = top + (shape.y + shape.height / 2) * scale;
    return menuForShape(shape.id, { x, y });
  }

  function onContextMenu(event: MouseEvent): void {
    if (!isOwnEvent(event) || isTextEntry(event.target)) return;
    event.preventDefault();
    // During a drag the right button only ends it.
    const { gesture, marquee } = store.getState();
    if (gesture || marquee) return;
    const { clientX, clientY } = event;
    const at = { x: clientX, y: clientY };
    const canvas = strip.current;
    // The pointer always finds something on the canvas; only the keyboard asks the canvas itself.
    if (canvas && event.target === canvas) {
      setMenu(menuForSelection(canvas) ?? { kind: "row", request: { at } });
      return;
    }
    if (!canvas?.contains(event.target as Node)) {
      setMenu({ kind: "row", request: { at } });
      return;
    }
    const place = targets.mapping(canvas)(clientX, clientY);
    const shape = targets.shapeAt(place);
    setMenu(shape ? menuForShape(shape.id, at) : { kind: "row", request: { at, place } });
  }

  return (
    <section
      ref={section}
      aria-label={ScreenshotRow.displayLabel(row)}
      aria-current={isSelected}
      data-row-id={row.id}
      className={styles.row}
      onContextMenu={onContextMenu}
    >
      <RowHeader
        store={store}
        loader={loader}
        row={row}
        localeState={localeState}
        overriddenIds={overriddenIds}
        isSelected={isSelected}
        isFirst={index === 0}
        isLast={props.isLast}
        isPreviewing={isPreviewing}
        menuRequest={menu?.kind === "row" ? menu.request : undefined}
        onMenuClose={closeRowMenu}
        onMove={move}
      />
      {!row.isCollapsed && isPreviewing && (
        <RowPreview
          {...{ row, localeCode, zoom, loader, scroller, onScroll }}
          displayScale={scale}
        />
      )}
      {!row.isCollapsed && !isPreviewing && (
        <div ref={scroller} dir="ltr" className={styles.scroller} onScroll={onScroll}>
          <div className={styles.canvas}>
            <RowStrip
              {...{ strip, store, loader, row, localeCode, overriddenIds, targets }}
              displayScale={scale}
              menuShapeId={menu?.kind === "shape" ? menu.shapeId : undefined}
              onPickImage={pickImage}
            />
            <DashedAddButton
              label={t("Add screenshot")}
              width={templateWidth}
              height={row.templateHeight * scale}
              onClick={({ currentTarget }) => {
                hold(currentTarget);
                store.getState().insertTemplate(row.id);
              }}
            />
          </div>
          <RowBars {...{ store, loader, row, localeCode, templateWidth }} />
        </div>
      )}
      {imagePicker.input}
      {menuShape && (
        <ShapeContextMenu
          {...{ row, localeState }}
          shape={menuShape}
          at={menu.at}
          onReplaceImage={() => pickImage(menuShape.id)}
          onClose={() => closeMenu("shape")}
        />
      )}
    </section>
  );
});
