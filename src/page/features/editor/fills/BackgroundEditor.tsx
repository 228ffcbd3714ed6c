import type { ReactElement } from "react";
import {
  BACKGROUND_STYLES,
  type BackgroundStyle,
} from "#domain/document/fills/BackgroundFields.ts";
import { type Fill } from "#domain/document/fills/Fill.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Row } from "#page/ui/controls/layout.tsx";
import { Segmented } from "#page/ui/controls/Segmented.tsx";
import { ColorWell } from "../properties/ColorWell.tsx";
import { GradientEditor } from "./GradientEditor.tsx";
import { ImageEditor, type ImageEditorProps } from "./ImageEditor.tsx";
import { LABEL_WIDTH, labelled } from "./labelled.ts";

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

const STYLE_OPTIONS = labelled(BACKGROUND_STYLES);

/** The one editor of every fill: of shapes, of texts and of backgrounds. It stands in a `Stack`. */
export function BackgroundEditor(props: BackgroundEditorProps): ReactElement {
  const { fill, onStyle, onChange, allowsImage = true, ...picture } = props;
  return (
    <>
      <Row wraps label={t("Style")} labelWidth={LABEL_WIDTH}>
        <Segmented
          label={t("Style")}
          value={fill.style}
          options={STYLE_OPTIONS.filter(({ value }) => allowsImage || value !== "image")}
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
