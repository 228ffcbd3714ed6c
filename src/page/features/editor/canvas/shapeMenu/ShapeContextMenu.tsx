import type { ReactElement } from "react";
import type { Point } from "#domain/core/geometry.ts";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { useEditor } from "#page/features/editor/EditorContext.ts";
import { shapeSections } from "#page/features/editor/properties/shapeSections.tsx";
import { t } from "#page/lib/interfaceLanguage.ts";
import { PointMenu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import { type ClickedShape, type ShapeMenuTarget, shapeMenuTarget } from "./ShapeMenuTarget.ts";

interface ShapeContextMenuProps extends ClickedShape {
  /** The place in the window. */
  readonly at: Point;
  readonly onClose: () => void;
}

/** The commands for a clicked shape, or for the selection that it belongs to. */
export function ShapeContextMenu(props: ShapeContextMenuProps): ReactElement {
  const { shape, at, onClose } = props;
  const { store } = useEditor();
  const target = shapeMenuTarget(store, props);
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
        <ShapeSections target={target} />
      )}
    </PointMenu>
  );
}

interface SectionProps {
  readonly target: ShapeMenuTarget;
}

function ShapeSections({ target }: SectionProps): ReactElement {
  const { shape, isGroup, localeState } = target;
  const { type } = shape;
  const sections = shapeSections({ shape, type, isAlone: !isGroup, localeState });
  return (
    <>
      {sections.map(({ name, menu: Entries }) => Entries && <Entries key={name} target={target} />)}
      <OrderSection target={target} />
      <LastSection target={target} />
    </>
  );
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
