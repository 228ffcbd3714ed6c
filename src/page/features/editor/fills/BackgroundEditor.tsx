import type { ReactElement } from "react";
import type { BackgroundStyle } from "#domain/document/fills/BackgroundFields.ts";
import { type Fill } from "#domain/document/fills/Fill.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Row } from "#page/ui/controls/layout.tsx";
import { Segmented, type SegmentedOption } from "#page/ui/controls/Segmented.tsx";
import { ColorWell } from "../properties/ColorWell.tsx";
import { GradientEditor } from "./GradientEditor.tsx";
import { ImageEditor, type ImageEditorProps } from "./ImageEditor.tsx";
import { LABEL_WIDTH } from "./labelWidth.ts";

interface BackgroundEditorProps extends Omit<ImageEditorProps, "config" | "onChange"> {
  readonly fill: Fill;
  /** The owner finds the settings that it keeps for the style. */
  readonly onStyle: (style: BackgroundStyle) => void;
  /**
   * `continuous` marks the ticks of a drag, which the owner folds into one step. Of a picture fill
   * the owner takes the settings only: its pictures may have changed meanwhile.
   */
  readonly onChange: (fill: Fill, continuous: boolean) => void;
  readonly allowsImage?: boolean;
}

const STYLES: readonly SegmentedOption<BackgroundStyle>[] = [
  { value: "color", label: t("Color") },
  { value: "gradient", label: t("Gradient") },
  { value: "image", label: t("Image") },
];

/** The one editor of every fill: of shapes, of texts and of backgrounds. It stands in a `Stack`. */
export function BackgroundEditor(props: BackgroundEditorProps): ReactElement {
  const { fill, onStyle, onChange, allowsImage = true, ...picture } = props;
  return (
    <>
      <Row wraps label={t("Style")} labelWidth={LABEL_WIDTH}>
        <Segmented
          label={t("Style")}
          value={fill.style}
          options={STYLES.filter(({ value }) => allowsImage || value !== "image")}
          onChange={onStyle}
        />
      </Row>
      {fill.style === "color" && (
        <Row label={t("Color")} labelWidth={LABEL_WIDTH}>
          <ColorWell
            label={t("Color")}
            color={fill.color}
            onChange={(color) => onChange({ ...fill, color }, true)}
          />
        </Row>
      )}
      {fill.style === "gradient" && (
        <GradientEditor
          config={fill.gradient}
          onChange={(gradient, continuous) => onChange({ ...fill, gradient }, continuous)}
        />
      )}
      {fill.style === "image" && (
        <ImageEditor
          {...picture}
          config={fill.image}
          onChange={(image, continuous) => onChange({ ...fill, image }, continuous)}
        />
      )}
    </>
  );
}
