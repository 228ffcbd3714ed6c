import { LocaleFolderImportDialog } from "../import/LocaleFolderImportDialog.tsx";
import type { ReactElement } from "react";
import { RowEditing } from "#domain/canvas/RowEditing.ts";
import type { Point } from "#domain/core/geometry.ts";
import { type LocaleState } from "#domain/document/LocaleState.ts";
import { type ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { SHAPE_TYPES, SHAPE_PLURAL_LABELS } from "#domain/document/shapes/shapeTypes.ts";
import type { ShapeType } from "#domain/document/shapes/shapeTypes.ts";
import { type DeviceChoice, DeviceMenu } from "#page/features/devices/DeviceMenu.tsx";
import { useFolderPicker } from "#page/lib/filePickers.tsx";
import { t } from "#page/lib/interfaceLanguage.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Menu, PointMenu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, SubmenuItem, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import { useEditor } from "../EditorContext.ts";
import { exportRowScreenshots, saveRowImage } from "../export/templateImages.ts";
import { pickedFolder } from "../import/FolderItem.ts";
import { InsertShapeItems } from "../InsertMenu.tsx";
import { CENTER_AXES } from "../inspector/alignSections.ts";
import { ShowcaseSheet } from "../showcase/ShowcaseSheet.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import type { ShapePlace } from "../store/newShapePlace.ts";
import { SvgDialog } from "../svg/SvgDialog.tsx";
import { useDevicePick } from "../useDevicePick.ts";
import { useShapeInsertion } from "../useShapeInsertion.ts";

/** What the user is asked about first. */
export type RowRemoval = "delete" | "reset";

/** Where the row's menu was asked for. */
export interface RowMenuRequest {
  /** The place in the window. */
  readonly at: Point;
  /** The place in row units; absent outside the canvas. */
  readonly place?: Point;
}

/** What the header is given of its row, and passes on to the menu. */
export interface RowMenuTarget {
  readonly store: EditorStore;
  readonly loader: ResourceLoader;
  /** The row as the viewed language shows it. */
  readonly row: ScreenshotRow;
  readonly localeState: LocaleState;
  readonly isFirst: boolean;
  readonly isLast: boolean;
  readonly isPreviewing: boolean;
  /** While present, the row's menu is open there. */
  readonly menuRequest: RowMenuRequest | undefined;
  readonly onMenuClose: () => void;
  readonly onMove: (up: boolean) => void;
}

interface RowMenuProps extends RowMenuTarget {
  readonly isOnlyRow: boolean;
  readonly onAsk: (removal: RowRemoval) => void;
}

const WIDTH = 220;

/** Everything that can be done with a row: behind its button, and at a right click in the row. */
export function RowMenu(props: RowMenuProps): ReactElement {
  const { menuRequest, onMenuClose } = props;
  const { openDialog } = useEditor();
  const label = t("More actions");
  const folderPicker = useFolderPicker(t("Localized screenshots folder"), (files) =>
    openDialog(LocaleFolderImportDialog, { rowId: props.row.id, folder: pickedFolder(files) }),
  );
  const insertion = useShapeInsertion(props.store);
  const items = { ...props, onImportFolder: folderPicker.open, onInsert: insertion.insert };
  return (
    <>
      <Menu
        label={label}
        width={WIDTH}
        align="end"
        trigger={<IconButton label={label} icon="ellipsis" />}
      >
        <RowMenuItems {...items} menuRequest={undefined} />
      </Menu>
      {menuRequest && (
        <PointMenu label={label} width={WIDTH} at={menuRequest.at} onClose={onMenuClose}>
          <RowMenuItems {...items} />
        </PointMenu>
      )}
      {folderPicker.input}
      {insertion.input}
    </>
  );
}

interface RowMenuItemsProps extends RowMenuProps {
  readonly onImportFolder: () => void;
  readonly onInsert: (type: ShapeType, place: ShapePlace) => void;
}

function RowMenuItems(props: RowMenuItemsProps): ReactElement {
  const { store, loader, row, localeState, menuRequest, onAsk } = props;
  const { openDialog } = useEditor();
  const { id } = row;
  const localeCode = localeState.activeLocaleCode;
  const actions = store.getState();
  const place = menuRequest?.place;
  return (
    <>
      <MenuSection>
        <TextMenuItem onClick={() => actions.insertTemplate(id)}>
          {t("Add Screenshot")}
        </TextMenuItem>
        <TextMenuItem onClick={props.onImportFolder}>
          {t("Import Localized Screenshots…")}
        </TextMenuItem>
        {!props.isPreviewing && (
          <SubmenuItem label={t("Add Element")} width={160}>
            <InsertShapeItems
              onPick={(type) => props.onInsert(type, { rowId: id, center: place })}
              onSvg={() =>
                openDialog(SvgDialog, {
                  onConfirm: (markup, naturalSize, color) =>
                    actions.insertSvg(markup, naturalSize, color, { rowId: id, center: place }),
                })
              }
            />
          </SubmenuItem>
        )}
      </MenuSection>
      <MenuSection>
        <TextMenuItem onClick={() => actions.duplicateRow(id)}>{t("Duplicate Row")}</TextMenuItem>
        <TextMenuItem onClick={() => actions.addRow({ rowId: id, after: false })}>
          {t("Add New Row Above")}
        </TextMenuItem>
        <TextMenuItem onClick={() => actions.addRow({ rowId: id, after: true })}>
          {t("Add New Row Below")}
        </TextMenuItem>
        <TextMenuItem disabled={props.isFirst} onClick={() => props.onMove(true)}>
          {t("Move Row Up")}
        </TextMenuItem>
        <TextMenuItem disabled={props.isLast} onClick={() => props.onMove(false)}>
          {t("Move Row Down")}
        </TextMenuItem>
      </MenuSection>
      <MenuSection>
        <SubmenuItem label={t("Export Row")} width={160}>
          <TextMenuItem onClick={() => void exportRowScreenshots(store, loader, id, localeCode)}>
            {t("Screenshots…")}
          </TextMenuItem>
          <TextMenuItem onClick={() => void saveRowImage(store, loader, id, localeCode)}>
            {t("Continuous…")}
          </TextMenuItem>
          <TextMenuItem onClick={() => openDialog(ShowcaseSheet, { rowId: id })}>
            {t("Showcase…")}
          </TextMenuItem>
        </SubmenuItem>
      </MenuSection>
      <MenuSection>
        <SubmenuItem label={t("Devices")} width={200}>
          <RowDeviceItems {...props} />
        </SubmenuItem>
        <TextMenuItem onClick={() => actions.toggleShowBorders(id)}>
          {row.showBorders ? t("Hide Borders") : t("Show Borders")}
        </TextMenuItem>
      </MenuSection>
      <MenuSection>
        <SubmenuItem label={t("Delete all")} width={160}>
          {SHAPE_TYPES.map((type) => (
            <TextMenuItem
              key={type}
              destructive
              disabled={row.hiddenShapeTypes.includes(type)}
              onClick={() => actions.deleteShapesOfType(id, type)}
            >
              {t(SHAPE_PLURAL_LABELS[type])}
            </TextMenuItem>
          ))}
        </SubmenuItem>
        <TextMenuItem destructive onClick={() => onAsk("reset")}>
          {t("Reset Row")}
        </TextMenuItem>
        <TextMenuItem destructive disabled={props.isOnlyRow} onClick={() => onAsk("delete")}>
          {t("Delete Row")}
        </TextMenuItem>
      </MenuSection>
    </>
  );
}

/** What happens to all devices of the row at once. */
function RowDeviceItems({ store, row }: RowMenuProps): ReactElement {
  const actions = store.getState();
  const withDevice = useDevicePick();
  const isShown = RowEditing.showsDevices(row);
  const changeAll = (choice: DeviceChoice) => {
    const change = (device: CanvasShapeModel) => withDevice(device, choice);
    if ("frame" in choice) {
      const { fallbackCategory, id } = choice.frame;
      actions.changeAllDevices(row.id, change, fallbackCategory, id);
    } else {
      actions.changeAllDevices(row.id, change, choice.category);
    }
  };
  return (
    <>
      <MenuSection>
        <TextMenuItem onClick={() => actions.toggleShowDevices(row.id)}>
          {isShown ? t("Hide Devices") : t("Show Devices")}
        </TextMenuItem>
      </MenuSection>
      <MenuSection title={t("Center All")}>
        {CENTER_AXES.map(({ axis, label }) => (
          <TextMenuItem
            key={axis}
            disabled={!isShown}
            onClick={() => actions.centerAllDevices(row.id, axis)}
          >
            {label}
          </TextMenuItem>
        ))}
      </MenuSection>
      <MenuSection>
        <SubmenuItem label={t("Change All To")} width={250} disabled={!isShown}>
          <DeviceMenu
            selectedCategory={row.defaultDeviceCategory}
            selectedFrameId={row.defaultDeviceFrameId}
            onPick={changeAll}
          />
        </SubmenuItem>
      </MenuSection>
      <MenuSection>
        <TextMenuItem
          destructive
          disabled={!isShown}
          onClick={() => actions.clearAllDeviceImages(row.id)}
        >
          {t("Reset All Images")}
        </TextMenuItem>
      </MenuSection>
    </>
  );
}
