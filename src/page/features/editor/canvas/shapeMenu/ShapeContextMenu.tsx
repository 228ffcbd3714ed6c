import type { ReactElement } from "react";
import type { Point } from "#domain/core/geometry.ts";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { useEditor } from "#page/features/editor/EditorContext.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { PointMenu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import { ArrangeSections } from "./ArrangeSections.tsx";
import { StarSection, SvgSection } from "./artworkSections.tsx";
import { DeviceSections, ImageSection } from "./pictureSections.tsx";
import { type ShapeMenuTarget, shapeMenuTarget } from "./ShapeMenuTarget.ts";
import { TextSections } from "./TextSections.tsx";

interface ShapeContextMenuProps {
  /** As the viewed language shows it, like the shape. */
  readonly row: ScreenshotRow;
  readonly shape: CanvasShapeModel;
  readonly localeState: LocaleState;
  /** In the window. */
  readonly at: Point;
  readonly onReplaceImage: () => void;
  readonly onClose: () => void;
}

/** The commands for a clicked shape, or for the selection that it belongs to. */
export function ShapeContextMenu(props: ShapeContextMenuProps): ReactElement {
  const { row, shape, at, onClose } = props;
  const { store } = useEditor();
  const target = shapeMenuTarget(store, row, shape);
  const isLockedAlone = shape.isLocked === true && !target.isGroup;
  return (
    <PointMenu
      label={t("More actions")}
      at={at}
      width={isLockedAlone ? 120 : 230}
      onClose={onClose}
    >
      {isLockedAlone ? (
        <TextMenuItem onClick={() => target.withSelection(store.getState().toggleLock)}>
          {t("Unlock")}
        </TextMenuItem>
      ) : (
        <ShapeSections {...props} target={target} />
      )}
    </PointMenu>
  );
}

function ShapeSections(
  props: ShapeContextMenuProps & { readonly target: ShapeMenuTarget },
): ReactElement {
  const { target } = props;
  const typeSections = sectionsOfType(props);
  return (
    <>
      {typeSections}
      <ArrangeSections target={target} first={typeSections === null} />
      <OrderSection target={target} />
      <LastSection target={target} />
    </>
  );
}

function sectionsOfType(
  props: ShapeContextMenuProps & { readonly target: ShapeMenuTarget },
): ReactElement | null {
  const { target, onReplaceImage } = props;
  switch (target.shape.type) {
    case "device":
      return target.isGroup ? null : (
        <DeviceSections target={target} onReplaceImage={onReplaceImage} />
      );
    case "image":
      return target.isGroup ? null : (
        <ImageSection target={target} onReplaceImage={onReplaceImage} />
      );
    case "text":
      return <TextSections target={target} localeState={props.localeState} />;
    case "svg":
      return <SvgSection target={target} />;
    case "star":
      return <StarSection target={target} />;
    default:
      return null;
  }
}

interface SectionProps {
  readonly target: ShapeMenuTarget;
}

function OrderSection({ target }: SectionProps): ReactElement {
  const { store, row, ids, withSelection } = target;
  const { bringSelectionToFront, sendSelectionToBack } = store.getState();
  return (
    <MenuSection>
      <TextMenuItem
        disabled={ScreenshotRow.areFrontmost(row, ids)}
        onClick={() => withSelection(bringSelectionToFront)}
      >
        {t("Bring to Front")}
      </TextMenuItem>
      <TextMenuItem
        disabled={ScreenshotRow.areBackmost(row, ids)}
        onClick={() => withSelection(sendSelectionToBack)}
      >
        {t("Send to Back")}
      </TextMenuItem>
    </MenuSection>
  );
}

function LastSection({ target }: SectionProps): ReactElement {
  const { store, row, shape, shapes, isGroup, withSelection } = target;
  const { toggleLock, deleteSelection, deleteShape } = store.getState();
  const unlocks = shapes.every(({ isLocked }) => isLocked);
  return (
    <MenuSection>
      <TextMenuItem onClick={() => withSelection(toggleLock)}>
        {unlocks ? t("Unlock") : t("Lock")}
      </TextMenuItem>
      <TextMenuItem
        destructive
        onClick={() => (isGroup ? deleteSelection() : deleteShape(row.id, shape.id))}
      >
        {isGroup ? t("Delete Selected") : t("Delete")}
      </TextMenuItem>
    </MenuSection>
  );
}
