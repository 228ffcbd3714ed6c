/*
 * Paints a fill in miniature: a gradient as a CSS background, a picture as its preview, and
 * otherwise the fill's colour. A picture that has no preview address falls through to the colour
 * with an icon on top, so the box isn't left blank.
 */
import type { ReactElement } from "react";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { gradientCss } from "#page/lib/gradientCss.ts";
import { imagePreviewUrl } from "#page/lib/imageFiles.ts";
import { Icon } from "#page/ui/Icon.tsx";
import { useEditor } from "../EditorContext.ts";
import styles from "./fills.module.css";

interface FillSwatchProps {
  readonly fill: Fill;
  /** The language whose picture is shown; without it, the base one. */
  readonly localeCode?: string;
}

/** A fill in small, over the whole of its box. */
export function FillSwatch({ fill, localeCode }: FillSwatchProps): ReactElement {
  const { resourceUrl } = useEditor();
  if (fill.style === "gradient") {
    return <span className={styles.swatch} style={{ background: gradientCss(fill.gradient) }} />;
  }
  // False for a plain colour and undefined for a picture without a preview; both go on to the last
  // return.
  const url = fill.style === "image" && imagePreviewUrl(fill.image, resourceUrl, localeCode);
  if (url) return <img src={url} alt="" draggable={false} className={styles.swatch} />;
  return (
    <span className={styles.swatch} style={{ background: CodableColor.css(fill.color) }}>
      {fill.style === "image" && <Icon name="image" size={11} />}
    </span>
  );
}

/**
 * Passes no language, so a shape's picture is shown in its base version.
 */
export function FillPreview({ shape }: { readonly shape: CanvasShapeModel }): ReactElement {
  return <FillSwatch fill={Fill.ofShape(shape)} />;
}
