/** Groups of controls that stand in the inspector's sections, for one shape or several. */
import type { ReactElement } from "react";
import { ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Row } from "#page/ui/controls/layout.tsx";
import { SliderRow } from "#page/ui/controls/Slider.tsx";
import { OutlineColor, OutlineSwitch, StarPointsStepper } from "../properties/ShapeFields.tsx";
import type { ShapesUpdate } from "../properties/ShapeUpdate.ts";

interface ShapeRowProps {
  /** The shape whose values show. */
  readonly first: CanvasShapeModel;
  readonly update: ShapesUpdate;
}

export function CornerRadius({ first, update }: ShapeRowProps): ReactElement {
  return (
    <SliderRow
      label={t("Radius")}
      value={first.borderRadius}
      {...ShapeProperties.CORNER_RADIUS_RANGE}
      onChange={(borderRadius) => update((shape) => ({ ...shape, borderRadius }), true)}
    />
  );
}

export function StarPoints({ first, update }: ShapeRowProps): ReactElement {
  return (
    <Row label={t("Points")} labelWidth={60}>
      <StarPointsStepper shape={first} update={update} />
    </Row>
  );
}

export function OutlineRows({
  first,
  hasOutline,
  update,
}: ShapeRowProps & { readonly hasOutline: boolean }): ReactElement {
  return (
    <>
      <OutlineSwitch spread hasOutline={hasOutline} update={update} />
      {hasOutline && (
        <>
          <Row label={t("Color")} labelWidth={60}>
            <OutlineColor shape={first} update={update} />
          </Row>
          <SliderRow
            label={t("Width")}
            value={first.outlineWidth ?? CanvasShapeModel.DEFAULT_OUTLINE_WIDTH}
            {...ShapeProperties.OUTLINE_WIDTH_RANGE}
            onChange={(outlineWidth) => update((shape) => ({ ...shape, outlineWidth }), true)}
          />
        </>
      )}
    </>
  );
}
