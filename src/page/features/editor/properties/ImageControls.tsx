/** The picture of an image or device shape, and the part of it that shows. */
import { type ReactElement, useEffect, useRef } from "react";
import { useStore } from "zustand";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { ImageCrop } from "#domain/document/shapes/ImageCrop.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Section, TextButton } from "#page/ui/controls/layout.tsx";
import { OverrideWash } from "#page/ui/controls/OverrideWash.tsx";
import { RangeInput } from "#page/ui/controls/RangeInput.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import { useEditor } from "../EditorContext.ts";
import { useShapeImagePicker } from "../useShapeImagePicker.ts";
import styles from "./ImageControls.module.css";
import type { ShapeUpdate } from "./ShapeUpdate.ts";
import { useGestureShape } from "./useSelectedShapes.ts";

interface ImageSectionProps {
  readonly row: ScreenshotRow;
  /** The shape as the viewed language shows it. */
  readonly shape: CanvasShapeModel;
}

export function ImageSection({ row, shape }: ImageSectionProps): ReactElement {
  return (
    <Section>
      <ReplaceImageButton
        rowId={row.id}
        shapeId={shape.id}
        title={shape.imageFileName ? t("Replace Image") : t("Choose Image")}
      />
    </Section>
  );
}

interface ReplaceImageButtonProps {
  readonly rowId: string;
  readonly shapeId: string;
  readonly title: string;
}

export function ReplaceImageButton(props: ReplaceImageButtonProps): ReactElement {
  const { rowId, shapeId, title } = props;
  const picker = useShapeImagePicker(useEditor().store, `${title} file`);
  return (
    <>
      <OverrideWash field="image">
        <TextButton icon="image" onClick={() => picker.open(rowId, shapeId)}>
          {title}
        </TextButton>
      </OverrideWash>
      {picker.input}
    </>
  );
}

interface ImageCropSectionProps extends ImageSectionProps {
  readonly update: ShapeUpdate;
}

/** Its zoom follows a gesture on the canvas while it runs. */
export function ImageCropSection(props: ImageCropSectionProps): ReactElement {
  const { row, update } = props;
  const { resetImageCrop } = useEditor().store.getState();
  const shape = useGestureShape(props.shape);
  const { isLocked = false, imageCrop } = shape;
  const zoom = imageCrop?.scale ?? 1;
  return (
    <Section>
      <CropToggle row={row} shape={shape} />
      <span className={styles.zoom}>
        <Icon name="zoomOut" size={12} />
        <Tip label={t("Zoom the picture inside its frame")}>
          <span className={styles.slider}>
            <RangeInput
              label={t("Zoom")}
              value={zoom}
              valueText={`${Math.round(zoom * 100)}%`}
              {...ImageCrop.SCALE_RANGE}
              disabled={isLocked}
              onChange={(scale) =>
                update((image) => CanvasShapeModel.withImageCropScale(image, scale), true)
              }
            />
          </span>
        </Tip>
        <Icon name="zoomIn" size={12} />
      </span>
      <IconButton
        label={t("Reset Crop")}
        icon="reset"
        disabled={isLocked || !imageCrop}
        onClick={() => resetImageCrop(row.id, shape.id)}
      />
    </Section>
  );
}

function CropToggle({ row, shape }: ImageSectionProps): ReactElement {
  const isCropping = useIsCropping(shape.id);
  const { beginImageCrop, endImageCrop } = useEditor().store.getState();
  const button = useRef<HTMLButtonElement>(null);
  // The bar may have been scrolled away from it.
  useEffect(() => {
    if (isCropping) button.current?.scrollIntoView({ block: "nearest", inline: "center" });
  }, [isCropping]);
  const tip = shape.isLocked
    ? t("Unlock the shape to crop it")
    : t("Drag the picture to reposition it inside the frame (or double-click the image)");
  return (
    <OverrideWash field="crop">
      <Tip label={tip}>
        <Button
          ref={button}
          look={isCropping ? "primary" : "outline"}
          disabled={shape.isLocked}
          onClick={() => (isCropping ? endImageCrop() : beginImageCrop(row.id, shape.id))}
        >
          <Icon name={isCropping ? "check" : "crop"} size={12} />
          {isCropping ? t("Done") : t("Crop")}
        </Button>
      </Tip>
    </OverrideWash>
  );
}

/** Whether the canvas moves this shape's picture in place of the shape. */
export function useIsCropping(shapeId: string): boolean {
  return useStore(useEditor().store, ({ croppingShapeId }) => croppingShapeId === shapeId);
}
