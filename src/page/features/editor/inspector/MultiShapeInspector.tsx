/*
 * Renders the inspector for several selected shapes at once. Values come from one shape, and each
 * edit goes as a function to the store's updateSelectedShapes. Sections that need a certain kind
 * of shape depend on the type common to the selection; opacity, rotation, clipping and shadow are
 * offered for any mix.
 */
import type { ReactElement } from "react";
import { ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import { roundedHalfAway } from "#domain/core/numbers.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Row } from "#page/ui/controls/layout.tsx";
import { SliderRow } from "#page/ui/controls/Slider.tsx";
import { useEditor } from "../EditorContext.ts";
import { MultiDeviceSection } from "../properties/DeviceControls.tsx";
import { MultiTextSections } from "../properties/MultiTextSections.tsx";
import { SelectionActions } from "../properties/SelectionActions.tsx";
import { ShadowFields } from "../properties/ShadowControls.tsx";
import { ClipToFrameSwitch, CustomColorSwitch, ResetRotation } from "../properties/ShapeFields.tsx";
import { AlignmentBar } from "./AlignmentBar.tsx";
import { Breadcrumb } from "./Breadcrumb.tsx";
import { InspectorSection } from "./InspectorSection.tsx";
import { CornerRadius, OutlineRows, StarPoints } from "./shapeRows.tsx";

/**
 * No update is passed in: the component takes the one for the whole selection from the store.
 */
interface MultiShapeInspectorProps {
  readonly row: ScreenshotRow;
  /** The backmost shape, whose values show; changes go to all. */
  readonly first: CanvasShapeModel;
  /**
   * Used for what concerns the selection as a whole: its count, its common type, and whether some
   * shape is turned or outlined.
   */
  readonly shapes: readonly CanvasShapeModel[];
}

/**
 * Section ids such as "shapeDevice" and "shapeText" are the same as for a single shape, so a
 * section folded there is folded here too. Distributing needs three shapes, because with two there
 * is none in between to move. The reset button and the outline look at all shapes, not just the
 * first: with rotations of 0 and 45 the slider shows 0, yet the reset is offered.
 */
export function MultiShapeInspector(props: MultiShapeInspectorProps): ReactElement {
  const { row, first, shapes } = props;
  // An edit must spread the shape it is given and replace only its own field, or the shapes would
  // lose their differences. Sliders set the same absolute value on all: with rotations of 10 and
  // 40, moving the slider to 90 turns both to 90 and leaves their opacities alone.
  const { updateSelectedShapes: update } = useEditor().store.getState();
  // Undefined where the shapes have no type in common; the icon then falls back to "duplicate" and
  // the sections tied to a type drop out. Two stars get the star points, but a star with a text
  // does not.
  const type = ShapeProperties.commonType(shapes);
  return (
    <>
      <Breadcrumb row={row} icon={type ?? "duplicate"} title={t("%lld shapes", shapes.length)}>
        <SelectionActions canBringToFront canSendToBack />
      </Breadcrumb>
      <AlignmentBar canDistribute={shapes.length >= 3} />
      {type === "device" && (
        <InspectorSection id="shapeDevice" title={t("Device")}>
          <MultiDeviceSection update={update} />
        </InspectorSection>
      )}
      {type === "text" && (
        <InspectorSection id="shapeText" title={t("Text")}>
          <MultiTextSections first={first} shapes={shapes} update={update} />
        </InspectorSection>
      )}
      <InspectorSection id="shapeAppearance" title={t("Appearance")}>
        <SliderRow
          label={t("Opacity")}
          value={first.opacity}
          min={0}
          max={1}
          format={() => `${ShapeProperties.opacityPercent(first)}%`}
          onChange={(opacity) => update((shape) => ({ ...shape, opacity }), true)}
        />
        <SliderRow
          label={t("Rotation")}
          value={first.rotation}
          min={0}
          max={360}
          format={(rotation) => t("%lld°", roundedHalfAway(rotation))}
          onChange={(rotation) => update((shape) => ({ ...shape, rotation }), true)}
        />
        {shapes.some(({ rotation }) => rotation !== 0) && (
          <Row trailing label="">
            <ResetRotation update={update} />
          </Row>
        )}
        {type && CanvasShapeModel.typeSupportsCornerRadius(type) && (
          <CornerRadius first={first} update={update} />
        )}
        {type === "star" && <StarPoints first={first} update={update} />}
        {type === "svg" && <CustomColorSwitch spread shape={first} update={update} />}
        <ClipToFrameSwitch spread shape={first} update={update} />
      </InspectorSection>
      {type && CanvasShapeModel.typeSupportsOutline(type) && (
        <InspectorSection id="shapeOutline" title={t("Outline")}>
          <OutlineRows
            first={first}
            hasOutline={shapes.some(ShapeProperties.hasOutline)}
            update={update}
          />
        </InspectorSection>
      )}
      <InspectorSection id="shapeShadow" title={t("Shadow")}>
        <ShadowFields shadow={first.shadow} update={update} />
      </InspectorSection>
    </>
  );
}
