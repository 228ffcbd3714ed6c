import { type ReactElement, useLayoutEffect, useRef } from "react";
import type { Size } from "#domain/core/geometry.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { useDarkAppearance } from "#page/lib/useDarkAppearance.ts";
import type { LoadedImage } from "#render/resources/LoadedImage.ts";

/** A colour for the whole artwork: of the texts around it, or one given. */
export type SvgTint = CodableColor | "text";

interface SvgArtProps {
  readonly image: LoadedImage;
  /** Without it the artwork has its own colours. */
  readonly tint: SvgTint | undefined;
  /** The artwork is fitted into it, made larger where it is small. */
  readonly box: Size;
}

/** What a canvas holds, as far as the next drawing can build on it. */
interface Painted {
  readonly image: LoadedImage;
  readonly width: number;
  readonly height: number;
  /** Its pixels can take another colour in place: no translucent one has thinned them. */
  readonly canRecolor: boolean;
}

/** Artwork drawn as a picture, which is all that markup from outside ever becomes. */
export function SvgArt({ image, tint, box }: SvgArtProps): ReactElement {
  const element = useRef<HTMLCanvasElement>(null);
  const painted = useRef<Painted>(undefined);
  const isDark = useDarkAppearance();
  const scale = Math.min(
    box.width / Math.max(image.width, 1),
    box.height / Math.max(image.height, 1),
  );
  const width = image.width * scale;
  const height = image.height * scale;

  useLayoutEffect(() => {
    const canvas = element.current;
    const context = canvas?.getContext("2d");
    if (!canvas || !context) return;
    const isOpaque = tint === "text" || tint?.opacity === 1;
    const last = painted.current;
    const isSameDrawing = last?.image === image && last.width === width && last.height === height;
    if (!isSameDrawing || !last.canRecolor || !isOpaque) {
      canvas.width = Math.ceil(width * devicePixelRatio);
      canvas.height = Math.ceil(height * devicePixelRatio);
      context.drawImage(image.source, 0, 0, canvas.width, canvas.height);
    }
    if (tint) {
      context.globalCompositeOperation = "source-in";
      context.fillStyle = tint === "text" ? getComputedStyle(canvas).color : CodableColor.css(tint);
      context.fillRect(0, 0, canvas.width, canvas.height);
      context.globalCompositeOperation = "source-over";
    }
    painted.current = { image, width, height, canRecolor: isOpaque };
    // The appearance decides what the texts' colour is.
  }, [image, width, height, tint, isDark]);

  return <canvas ref={element} aria-hidden style={{ width, height }} />;
}
