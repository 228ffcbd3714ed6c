import type { ReactElement } from "react";
import { ShapeProperties } from "#domain/canvas/ShapeProperties.ts";
import { roundedHalfAway } from "#domain/core/numbers.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Group, Section, Separator } from "#page/ui/controls/layout.tsx";
import { Slider } from "#page/ui/controls/Slider.tsx";
import { ReplaceSvgButton } from "./ReplaceSvgButton.tsx";
import {
  CustomColorSwitch,
  OutlineColor,
  OutlineSwitch,
  StarPointsStepper,
  SvgColor,
} from "./ShapeFields.tsx";
import type { ShapesUpdate } from "./ShapeUpdate.ts";

interface ShapeStyleSectionsProps {
  /** The shape whose values show. */
  readonly first: CanvasShapeModel;
  readonly cornerRadius: boolean;
  readonly outline: boolean;
  readonly hasOutline: boolean;
  /** Adds what only a single SVG has: the colour it is drawn in, and other artwork. */
  readonly svgColor?: boolean;
  readonly update: ShapesUpdate;
}

/** The bar's sections of what only some kinds of shapes have. */
export function ShapeStyleSections(props: ShapeStyleSectionsProps): ReactElement {
  const { first, hasOutline, update } = props;
  const outlineWidth = first.outlineWidth ?? CanvasShapeModel.DEFAULT_OUTLINE_WIDTH;
  return (
    <>
      {props.cornerRadius && (
        <Section>
          <Group label={t("Radius")}>
            <Slider
              label={t("Corner Radius")}
              value={first.borderRadius}
              {...ShapeProperties.CORNER_RADIUS_RANGE}
              readout={String(roundedHalfAway(first.borderRadius))}
              onChange={(borderRadius) => update((shape) => ({ ...shape, borderRadius }), true)}
            />
          </Group>
        </Section>
      )}
      {first.type === "svg" && (
        <Section>
          <CustomColorSwitch shape={first} update={update} title={t("Use custom color for SVG")} />
          {props.svgColor && (
            <>
              {first.svgUseColor && <SvgColor shape={first} update={update} />}
              <Separator />
              <ReplaceSvgButton shape={first} />
            </>
          )}
        </Section>
      )}
      {props.outline && (
        <Section>
          <OutlineSwitch hasOutline={hasOutline} update={update} />
          {hasOutline && (
            <>
              <OutlineColor shape={first} update={update} />
              <Separator />
              <Group label={t("Width")}>
                <Slider
                  label={`${t("Outline")} · ${t("Width")}`}
                  value={outlineWidth}
                  {...ShapeProperties.OUTLINE_WIDTH_RANGE}
                  readout={String(roundedHalfAway(outlineWidth))}
                  onChange={(width) => update((shape) => ({ ...shape, outlineWidth: width }), true)}
                />
              </Group>
            </>
          )}
        </Section>
      )}
      {first.type === "star" && (
        <Section>
          <Group label={t("Points")}>
            <StarPointsStepper shape={first} update={update} />
          </Group>
        </Section>
      )}
    </>
  );
}
