/** The menu entries of SVG artwork and of stars. */
import type { ReactElement } from "react";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { useEditor } from "#page/features/editor/EditorContext.ts";
import { SvgDialog } from "#page/features/editor/svg/SvgDialog.tsx";
import { t } from "#page/lib/interfaceLanguage.ts";
import {
  CheckMenuItem,
  MenuSection,
  RadioMenuItem,
  SubmenuItem,
  TextMenuItem,
} from "#page/ui/menus/MenuItems.tsx";
import { OriginalAspectItem } from "./OriginalAspectItem.tsx";
import type { ShapeMenuSectionProps } from "./ShapeMenuTarget.ts";

const STAR_POINT_COUNTS = [3, 4, 5, 6, 7, 8, 9, 10, 11, 12];

export function SvgMenuSection({ target }: ShapeMenuSectionProps): ReactElement {
  const { store, row, shape, isGroup, update } = target;
  const { svgSize, openDialog } = useEditor();
  const replace = () =>
    openDialog(SvgDialog, {
      replacing: shape,
      onConfirm: (markup, naturalSize, color) =>
        store.getState().replaceSvg(row.id, shape.id, markup, naturalSize, color),
    });
  return (
    <MenuSection>
      {!isGroup && <TextMenuItem onClick={replace}>{t("Replace SVG\u2026")}</TextMenuItem>}
      <OriginalAspectItem
        target={target}
        natural={shape.svgContent === undefined ? undefined : svgSize(shape.svgContent)}
      />
      <CheckMenuItem
        checked={shape.svgUseColor === true}
        onChange={(svgUseColor) => update((edited) => ({ ...edited, svgUseColor }))}
      >
        {t("Use Custom Color")}
      </CheckMenuItem>
    </MenuSection>
  );
}

export function StarMenuSection({ target }: ShapeMenuSectionProps): ReactElement {
  const points = target.shape.starPointCount ?? CanvasShapeModel.DEFAULT_STAR_POINT_COUNT;
  return (
    <MenuSection>
      <SubmenuItem label={t("Points: %lld", points)} name={t("Points")} width={80}>
        <MenuSection checked={String(points)}>
          {STAR_POINT_COUNTS.map((starPointCount) => (
            <RadioMenuItem
              key={starPointCount}
              value={String(starPointCount)}
              onClick={() => target.update((star) => ({ ...star, starPointCount }))}
            >
              {starPointCount}
            </RadioMenuItem>
          ))}
        </MenuSection>
      </SubmenuItem>
    </MenuSection>
  );
}
