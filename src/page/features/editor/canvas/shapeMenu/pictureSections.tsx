/** The menu entries of shapes that show a picture: devices and images. */
import type { ReactElement } from "react";
import { useStore } from "zustand";
import { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { DeviceMenu } from "#page/features/devices/DeviceMenu.tsx";
import { useEditor } from "#page/features/editor/EditorContext.ts";
import { useDevicePick } from "#page/features/editor/useDevicePick.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { MenuSection, SubmenuItem, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import { OriginalAspectItem } from "./OriginalAspectItem.tsx";
import { matchSize, type ShapeMenuSectionProps, type ShapeMenuTarget } from "./ShapeMenuTarget.ts";

export function DeviceMenuSections({ target }: ShapeMenuSectionProps): ReactElement {
  const { shape, update } = target;
  const pick = useDevicePick();
  return (
    <>
      <MenuSection>
        <SubmenuItem label={t("Image")} width={170}>
          <MenuSection>
            <ReplaceAndResetItems target={target} />
          </MenuSection>
          {CanvasShapeModel.displayImageFileName(shape) && (
            <MenuSection>
              <RevealItem shape={shape} />
            </MenuSection>
          )}
        </SubmenuItem>
      </MenuSection>
      <MenuSection>
        <SubmenuItem label={t("Change Device")} width={250}>
          <DeviceMenu
            selectedCategory={shape.deviceCategory}
            selectedFrameId={shape.deviceFrameId}
            onPick={(choice) => update((device) => pick(device, choice))}
          />
        </SubmenuItem>
        <TextMenuItem onClick={() => matchOtherDevices(target)}>
          {t("Match Size to Other Devices")}
        </TextMenuItem>
      </MenuSection>
    </>
  );
}

/** Changes the devices of the same kind in the row. */
function matchOtherDevices(target: ShapeMenuTarget): void {
  const { row, shape } = target;
  const others = ScreenshotRow.activeShapes(row).filter(
    ({ id, type, deviceCategory }) =>
      id !== shape.id && type === "device" && deviceCategory === shape.deviceCategory,
  );
  const ids = others.map(({ id }) => id);
  matchSize(target, ids, "Edit Shapes");
}

export function ImageMenuSection({ target }: ShapeMenuSectionProps): ReactElement {
  const { store, row, shape } = target;
  const { imageSize } = useEditor();
  const isCropping = useStore(store, ({ croppingShapeId }) => croppingShapeId === shape.id);
  const { beginImageCrop, endImageCrop, resetImageCrop } = store.getState();
  const picture = CanvasShapeModel.croppablePicture(shape);
  const size = picture === undefined ? undefined : imageSize(picture);
  return (
    <MenuSection>
      <ReplaceAndResetItems target={target} />
      {size && (
        <TextMenuItem
          onClick={() => (isCropping ? endImageCrop() : beginImageCrop(row.id, shape.id))}
        >
          {isCropping ? t("Done Cropping") : t("Crop Image")}
        </TextMenuItem>
      )}
      {shape.imageCrop && (
        <TextMenuItem onClick={() => resetImageCrop(row.id, shape.id)}>
          {t("Reset Crop")}
        </TextMenuItem>
      )}
      <OriginalAspectItem target={target} natural={size} />
      {picture && <RevealItem shape={shape} />}
    </MenuSection>
  );
}

function ReplaceAndResetItems({ target }: { readonly target: ShapeMenuTarget }): ReactElement {
  const { store, row, shape, onReplaceImage } = target;
  return (
    <>
      <TextMenuItem onClick={onReplaceImage}>{t("Replace Image\u2026")}</TextMenuItem>
      <TextMenuItem
        disabled={!CanvasShapeModel.displayImageFileName(shape)}
        onClick={() => store.getState().clearShapeImage(row.id, shape.id)}
      >
        {t("Reset Image")}
      </TextMenuItem>
    </>
  );
}

function RevealItem({ shape }: { readonly shape: CanvasShapeModel }): ReactElement {
  const { revealResource } = useEditor();
  const fileName = CanvasShapeModel.displayImageFileName(shape) ?? "";
  return (
    <TextMenuItem onClick={() => revealResource(fileName)}>{t("Show in Explorer")}</TextMenuItem>
  );
}
