import type { ReactElement } from "react";
import { useStore } from "zustand";
import {
  OTHER_DEFAULT_SHAPE_TYPES,
  SHAPE_LABELS,
  SHAPE_MENU_TYPES,
} from "#domain/document/shapes/shapeTypes.ts";
import type { ShapeType } from "#domain/document/shapes/shapeTypes.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { Chevron } from "#page/ui/menus/Chevron.tsx";
import { Menu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import { useEditor } from "./EditorContext.ts";
import type { EditorStore } from "./store/EditorStore.ts";
import { SvgDialog } from "./svg/SvgDialog.tsx";
import styles from "./toolbar.module.css";
import { useShapeInsertion } from "./useShapeInsertion.ts";

/** Adds shapes to the selected row. */
export function InsertMenu({ store }: { readonly store: EditorStore }): ReactElement {
  const { openDialog } = useEditor();
  const canInsert = useStore(
    store,
    ({ selection: { rowId }, previewingRows }) => rowId !== undefined && !previewingRows.has(rowId),
  );
  const { input, insert } = useShapeInsertion(store);
  return (
    <>
      <Menu
        label={t("Insert")}
        width={160}
        disabled={!canInsert}
        trigger={
          // On a disabled button it says what is missing.
          <Tip label={t("Insert a shape into the selected row")}>
            <Button size="large" disabled={!canInsert} className={styles.insert}>
              {t("Insert")}
              <Chevron />
            </Button>
          </Tip>
        }
      >
        <InsertShapeItems
          onPick={(type) => insert(type)}
          onSvg={() => openDialog(SvgDialog, { onConfirm: store.getState().insertSvg })}
        />
      </Menu>
      {input}
    </>
  );
}

interface ShapePickerProps {
  readonly onPick: (type: ShapeType) => void;
}

interface InsertShapeItemsProps extends ShapePickerProps {
  readonly onSvg: () => void;
}

export function InsertShapeItems({ onPick, onSvg }: InsertShapeItemsProps): ReactElement {
  return (
    <>
      <ShapeItems onPick={onPick} />
      <ShapeItems types={OTHER_DEFAULT_SHAPE_TYPES} onPick={onPick} />
      <MenuSection>
        <ShapeItem type="svg" label={`${SHAPE_LABELS.svg}…`} onClick={onSvg} />
      </MenuSection>
    </>
  );
}

interface ShapeItemsProps extends ShapePickerProps {
  readonly types?: readonly ShapeType[];
}

export function ShapeItems(props: ShapeItemsProps): ReactElement {
  const { types = SHAPE_MENU_TYPES, onPick } = props;
  return (
    <MenuSection>
      {types.map((type) => (
        <ShapeItem
          key={type}
          type={type}
          label={t(SHAPE_LABELS[type])}
          onClick={() => onPick(type)}
        />
      ))}
    </MenuSection>
  );
}

interface ShapeItemProps {
  readonly type: ShapeType;
  readonly label: string;
  readonly onClick: () => void;
}

function ShapeItem({ type, label, onClick }: ShapeItemProps): ReactElement {
  return (
    <TextMenuItem onClick={onClick}>
      <Icon name={type} />
      {label}
    </TextMenuItem>
  );
}
