import type { ReactElement } from "react";
import { ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import { roundedHalfAway } from "#domain/core/numbers.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { ShapeType } from "#domain/document/shapes/shapeTypes.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Badge, Group, Section } from "#page/ui/controls/layout.tsx";
import { Slider } from "#page/ui/controls/Slider.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { useEditor } from "../EditorContext.ts";
import { MultiDeviceSection } from "./DeviceControls.tsx";
import { MultiTextSections } from "./MultiTextSections.tsx";
import { SelectionActions } from "./SelectionActions.tsx";
import { ShadowSection } from "./ShadowControls.tsx";
import { ClipToFrameSwitch, ResetRotation } from "./ShapeFields.tsx";
import { ShapeStyleSections } from "./ShapeStyleSections.tsx";
import type { ShapesUpdate } from "./ShapeUpdate.ts";

interface MultiShapeBarProps {
  /** As the viewed language shows them, the backmost first. */
  readonly shapes: readonly CanvasShapeModel[];
}

/** Shows the values of the backmost shape and writes to all. */
export function MultiShapeBar({ shapes }: MultiShapeBarProps): ReactElement {
  const { updateSelectedShapes } = useEditor().store.getState();
  const type = ShapeProperties.commonType(shapes);
  return (
    <>
      <Badge>
        {type && <Icon name={type} />}
        {t("%lld shapes", shapes.length)}
      </Badge>
      {type && <SharedSections shapes={shapes} type={type} update={updateSelectedShapes} />}
      <Section>
        <SelectionActions canBringToFront canSendToBack />
      </Section>
    </>
  );
}

interface SharedSectionsProps extends MultiShapeBarProps {
  readonly type: ShapeType;
  readonly update: ShapesUpdate;
}

function SharedSections({ shapes, type, update }: SharedSectionsProps): ReactElement | null {
  const [first] = shapes;
  if (!first) return null;
  return (
    <>
      {type === "device" && <MultiDeviceSection update={update} />}
      {type === "text" && <MultiTextSections first={first} shapes={shapes} update={update} />}
      <ShapeStyleSections
        first={first}
        cornerRadius={CanvasShapeModel.typeSupportsCornerRadius(type)}
        outline={CanvasShapeModel.typeSupportsOutline(type)}
        hasOutline={shapes.some(ShapeProperties.hasOutline)}
        update={update}
      />
      <ShadowSection shapes={shapes} update={update} />
      <Section>
        <Group label={t("Opacity")}>
          <Slider
            label={t("Opacity")}
            value={first.opacity}
            min={0}
            max={1}
            readout={`${ShapeProperties.opacityPercent(first)}%`}
            readoutWidth={40}
            onChange={(opacity) => update((shape) => ({ ...shape, opacity }), true)}
          />
        </Group>
      </Section>
      <Section>
        <Group label={t("Rotation")}>
          <Slider
            label={t("Rotation")}
            value={first.rotation}
            min={0}
            max={360}
            readout={t("%lld°", roundedHalfAway(first.rotation))}
            readoutWidth={44}
            onChange={(rotation) => update((shape) => ({ ...shape, rotation }), true)}
          />
        </Group>
        {shapes.some(({ rotation }) => rotation !== 0) && <ResetRotation update={update} />}
      </Section>
      <Section>
        <ClipToFrameSwitch shape={first} update={update} />
      </Section>
    </>
  );
}
