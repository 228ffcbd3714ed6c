import type { ReactElement } from "react";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { TextProperties } from "#domain/text/TextProperties.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Section } from "#page/ui/controls/layout.tsx";
import { ColorWell } from "./ColorWell.tsx";
import type { ShapeUpdate } from "./ShapeUpdate.ts";
import { useFontStyle } from "./useFontStyle.tsx";

interface MultiTextSectionsProps {
  /** The backmost text, whose values show. */
  readonly shape: CanvasShapeModel;
  readonly shapes: readonly CanvasShapeModel[];
  readonly update: ShapeUpdate;
}

/** What several texts share. */
export function MultiTextSections(props: MultiTextSectionsProps): ReactElement {
  const { shape, shapes, update } = props;
  const style = useFontStyle(shape, shapes, update);
  const isPlain = shapes.every((text) => CanvasShapeModel.resolvedFillStyle(text) === "color");
  return (
    <>
      <Section>
        <ColorWell
          label={t("Text color")}
          title={isPlain ? t("Text color") : t("Text color — replaces the gradient fill")}
          color={TextProperties.displayedColor(shape)}
          onChange={(color) => update((text) => TextProperties.withSolidColor(text, color), true)}
        />
      </Section>
      <Section>
        {style.font}
        {style.weight}
        {style.align}
      </Section>
      <Section>
        {style.italic}
        {style.uppercase}
      </Section>
    </>
  );
}
