import type { ReactElement } from "react";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { TextProperties } from "#domain/text/TextProperties.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Section } from "#page/ui/controls/layout.tsx";
import { ColorWell } from "./ColorWell.tsx";
import type { ShapesUpdate } from "./ShapeUpdate.ts";
import { useFontStyle } from "./useFontStyle.tsx";

interface MultiTextSectionsProps {
  /** The backmost text, whose values show. */
  readonly first: CanvasShapeModel;
  readonly shapes: readonly CanvasShapeModel[];
  readonly update: ShapesUpdate;
}

/** What several texts share. */
export function MultiTextSections(props: MultiTextSectionsProps): ReactElement {
  const { first, shapes, update } = props;
  const style = useFontStyle(first, shapes, update);
  const isPlain = shapes.every((text) => CanvasShapeModel.resolvedFillStyle(text) === "color");
  return (
    <>
      <Section>
        <ColorWell
          label={t("Text color")}
          title={isPlain ? t("Text color") : t("Text color — replaces the gradient fill")}
          color={TextProperties.displayedColor(first)}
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
