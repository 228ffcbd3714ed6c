/*
 * Offers a menu of basic shapes, a button for each other default type and one for SVG, and puts
 * what is picked into the given row. Plain types go through useShapeInsertion, whose input element
 * is rendered after the buttons. SVG goes through a dialog first.
 */
import { type ComponentProps, type ReactElement, useContext } from "react";
import type { ShapeType } from "#domain/document/shapes/shapeTypes.ts";
import { OTHER_DEFAULT_SHAPE_TYPES, SHAPE_LABELS } from "#domain/document/shapes/shapeTypes.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Icon, type IconName } from "#page/ui/Icon.tsx";
import { FocusHome } from "#page/ui/menus/FocusHome.ts";
import { Menu } from "#page/ui/menus/Menu.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import { useEditor } from "../EditorContext.ts";
import { ShapeItems } from "../InsertMenu.tsx";
import { SvgDialog } from "../svg/SvgDialog.tsx";
import { useShapeInsertion } from "../useShapeInsertion.ts";
import styles from "./Inspector.module.css";

/** Adds shapes to a row. */
export function ShapeToolbar({ rowId }: { readonly rowId: string }): ReactElement {
  const { store, openDialog } = useEditor();
  const { insertSvg } = store.getState();
  const insertion = useShapeInsertion(store);
  const focusHome = useContext(FocusHome);
  // The row is named explicitly, so the shape lands in the inspected row whatever else the canvas
  // would choose.
  const insert = (type: ShapeType) => insertion.insert(type, { rowId });
  // Opening the dialog adds nothing yet; the artwork is inserted only when its markup is
  // confirmed.
  const insertArtwork = () =>
    openDialog(SvgDialog, {
      onConfirm: (markup, naturalSize, color) => insertSvg(markup, naturalSize, color, { rowId }),
    });
  return (
    <div className={styles.pairs}>
      <Menu
        label={t("Shapes")}
        width={140}
        align="start"
        trigger={<ToolbarButton icon="shapes" label={t("Shapes")} title={t("Add shape")} />}
      >
        <ShapeItems onPick={insert} />
      </Menu>
      {OTHER_DEFAULT_SHAPE_TYPES.map((type) => (
        <ToolbarButton
          key={type}
          icon={type}
          label={t(SHAPE_LABELS[type])}
          title={t("Add %@", t(SHAPE_LABELS[type]))}
          onClick={({ detail }) => {
            // Inserted first, then the focus moves. A click made with the keyboard has a detail of
            // 0, which tells focusHome how the button was pressed; left on the button, the focus
            // would let Enter or Space insert again.
            insert(type);
            // The next key is for the new shape, as after the menu beside it, and adds no second
            // one.
            focusHome(detail === 0)?.focus({ preventScroll: true });
          }}
        />
      ))}
      <ToolbarButton icon="svg" label="SVG" title={t("Add %@", "SVG")} onClick={insertArtwork} />
      {insertion.input}
    </div>
  );
}

interface ToolbarButtonProps extends Omit<ComponentProps<"button">, "title"> {
  readonly icon: IconName;
  readonly label: string;
  readonly title: string;
}

/**
 * The title becomes the tip's label and not a native tooltip. The other props, such as onClick, go
 * to Tip, which wraps the actual button.
 */
function ToolbarButton({ icon, label, title, ...rest }: ToolbarButtonProps): ReactElement {
  return (
    <Tip label={title} {...rest}>
      <Button className={styles.toolbarButton}>
        <Icon name={icon} size={12} />
        {label}
      </Button>
    </Tip>
  );
}
