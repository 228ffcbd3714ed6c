import type { ReactElement } from "react";
import { ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { OverrideMarks } from "#page/ui/controls/contexts.ts";
import { Badge, Group, Section, Separator } from "#page/ui/controls/layout.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { FillSection } from "../fills/FillSection.tsx";
import { LocaleOverrideChip } from "../locale/OverrideMarks.tsx";
import { useShapeOverrides } from "../locale/useShapeOverrides.ts";
import { TextLocalizationButton } from "../translations/TextLocalizationButton.tsx";
import { Device3DSection } from "./Device3DControls.tsx";
import { DeviceSection } from "./DeviceControls.tsx";
import { ImageCropSection, ImageSection, useIsCropping } from "./ImageControls.tsx";
import { SelectionActions } from "./SelectionActions.tsx";
import { ShadowSection } from "./ShadowControls.tsx";
import { ClipToFrameSwitch, GeometryField, OpacityField, RotationField } from "./ShapeFields.tsx";
import { ShapeStyleSections } from "./ShapeStyleSections.tsx";
import type { ShapeUpdate } from "./ShapeUpdate.ts";
import { TextBackgroundSection } from "./TextBackgroundControls.tsx";
import { TextSection } from "./TextControls.tsx";
import { useGestureShape } from "./useSelectedShapes.ts";
import { useShapeUpdate } from "./useShapeUpdate.ts";

interface SingleShapeBarProps {
  readonly row: ScreenshotRow;
  /** As stored. */
  readonly base: CanvasShapeModel;
  /** As the viewed language shows it. */
  readonly shape: CanvasShapeModel;
  readonly localeState: LocaleState;
}

export function SingleShapeBar(props: SingleShapeBarProps): ReactElement {
  const { row, base, shape, localeState } = props;
  const update = useShapeUpdate(row.id, shape.id);
  const overrides = useShapeOverrides(base, localeState);
  const isCropping = useIsCropping(shape.id);
  const crop = (
    <ImageCropSection rowId={row.id} shape={shape} isCropping={isCropping} update={update} />
  );
  return (
    <OverrideMarks value={overrides.marks}>
      <Badge>
        <Icon name={shape.type} />
      </Badge>
      {isCropping && crop}
      <LocaleOverrideChip rowId={row.id} shapeId={shape.id} overrides={overrides} />
      <GeometrySection row={row} shape={shape} update={update} />
      {shape.type === "device" && <DeviceSection row={row} shape={shape} update={update} />}
      {CanvasShapeModelDevice.supportsDeviceModelRotation(shape) && (
        <Device3DSection shape={shape} update={update} />
      )}
      <ShadowSection shapes={[shape]} update={update} />
      {CanvasShapeModel.typeSupportsFill(shape.type) && (
        <FillSection rowId={row.id} shape={shape} update={update} />
      )}
      <Section>
        <Group label={t("Opacity")}>
          <OpacityField shape={shape} update={update} />
        </Group>
      </Section>
      <RotationSection shape={shape} update={update} />
      <ShapeStyleSections
        first={shape}
        cornerRadius={CanvasShapeModel.supportsCornerRadius(shape)}
        outline={CanvasShapeModel.supportsOutlineEditing(shape)}
        hasOutline={ShapeProperties.hasOutline(shape)}
        svgColor
        update={update}
      />
      {shape.type === "image" && <ImageSection rowId={row.id} shape={shape} />}
      {!isCropping && CanvasShapeModel.croppablePicture(shape) && crop}
      {shape.type === "text" && (
        <>
          <TextSection shape={shape} update={update} />
          <TextBackgroundSection shape={shape} update={update} />
          {localeState.locales.length > 1 && (
            <Section>
              <TextLocalizationButton place="bar" shapeId={shape.id} />
            </Section>
          )}
        </>
      )}
      <Section>
        <ClipToFrameSwitch shape={shape} update={update} />
      </Section>
      <Section>
        <SelectionActions
          canBringToFront={row.shapes.at(-1)?.id !== shape.id}
          canSendToBack={row.shapes[0]?.id !== shape.id}
        />
      </Section>
    </OverrideMarks>
  );
}

interface SectionProps {
  readonly shape: CanvasShapeModel;
  readonly update: ShapeUpdate;
}

/** Follows gestures on the canvas. */
function GeometrySection({
  row,
  shape,
  update,
}: SectionProps & { readonly row: ScreenshotRow }): ReactElement {
  const shown = useGestureShape(shape);
  const field = { row, shown, update };
  return (
    <Section>
      <GeometryField {...field} axis="x" />
      <GeometryField {...field} axis="y" />
      <Separator />
      <GeometryField {...field} axis="width" />
      <GeometryField {...field} axis="height" />
    </Section>
  );
}

/** Follows gestures on the canvas. */
function RotationSection({ shape, update }: SectionProps): ReactElement {
  return (
    <Section>
      <Group label={t("Rotation")}>
        <RotationField shape={useGestureShape(shape)} update={update} />
      </Group>
    </Section>
  );
}
