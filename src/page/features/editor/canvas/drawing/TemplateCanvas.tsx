import {
  memo,
  type ReactElement,
  type RefObject,
  useLayoutEffect,
  useRef,
  useState,
  useSyncExternalStore,
} from "react";
import { useNearness } from "#page/lib/useNearness.ts";
import { usePixelRatio } from "#page/lib/usePixelRatio.ts";
import { collectTemplateResources } from "#render/templates/collectTemplateResources.ts";
import styles from "../canvas.module.css";
import { clearedContext } from "./clearedContext.ts";
import { createTemplateDrawing } from "./createTemplateDrawing.ts";
import { drawingTurn } from "./drawingTurn.ts";
import { drawsTheSame, type TemplateCanvasProps } from "./drawsTheSame.ts";
import { resourcesFor } from "./resourcesFor.ts";
import { dropPixels, rest } from "./restingCanvases.ts";
import { usePacedModels } from "./usePacedModels.ts";

/** How near the window's edge a screenshot begins to be drawn, in pixels. */
const NEAR_MARGIN = 256;

/** One screenshot of a row, drawn as exports draw it, and only while it is in view. */
export const TemplateCanvas = memo(function TemplateCanvas(
  props: TemplateCanvasProps,
): ReactElement {
  const { row, index, localeCode, displayScale, loader, cornerRadius } = props;
  const surface = useRef<HTMLCanvasElement>(null);
  const isNear = useNearness(surface, NEAR_MARGIN, { atOnce: true });
  const restorations = useRestorations(surface);
  const { paced, refinements } = usePacedModels();
  const fonts = useSyncExternalStore(loader.subscribeFontRegistry, loader.fontRegistry);
  const pixelRatio = usePixelRatio();
  const pixelScale = displayScale * pixelRatio;
  // The edges lie between two whole pixels of the screen, where the neighbours begin and end, too.
  const width = row.templateWidth * pixelScale;
  const columns = Math.round((index + 1) * width) - Math.round(index * width);
  const [drawing] = useState(createTemplateDrawing);
  useLayoutEffect(
    () => drawing.forget,
    [drawing, columns, pixelScale, fonts, restorations, refinements],
  );

  /** A screenshot that is scrolled back is not drawn anew: its pictures would be decoded anew. */
  const holdsPicture = useRef(false);
  useLayoutEffect(() => {
    holdsPicture.current = false;
  }, [row, index, localeCode, pixelScale, columns, loader, fonts, restorations, refinements]);
  /**
   * Whether it has shown a picture since it came into view at this size. The first one waits for
   * its turn: drawn all at once, the screenshots that come into view would halt the page.
   */
  const keepsUp = useRef(false);
  useLayoutEffect(() => {
    keepsUp.current = false;
  }, [isNear, pixelScale, localeCode]);

  useRest(surface, isNear, holdsPicture);

  // This comes before the page is painted, so that the picture keeps up with the outlines drawn
  // over it.
  useLayoutEffect(() => {
    const canvas = surface.current;
    if (!canvas || !isNear) return undefined;
    let isCurrent = true;
    const show = async () => {
      if (!holdsPicture.current) {
        const input = { row, index, localeCode };
        const lines = Math.round(row.templateHeight * pixelScale);
        // One scale for all screenshots, or what crosses their borders would be broken there.
        const scale = lines / row.templateHeight;
        const requests = collectTemplateResources(input, scale);
        const first = resourcesFor(loader, input, scale);
        await paced(first).load(requests);
        // By now the sizes of its pictures are known.
        const best = resourcesFor(loader, input, scale);
        const resources = paced(best);
        if (isCurrent && best !== first) await resources.load(requests);
        // Meanwhile the page stretches what was drawn in another size.
        if (isCurrent && !keepsUp.current) {
          await drawingTurn(canvas);
          // Of whole pictures only the last are kept: those of other screenshots may have come since.
          const hasAll = [...requests.images].every((fileName) => resources.image(fileName));
          if (isCurrent && !hasAll) await resources.load(requests);
        }
        if (!isCurrent) return;
        const context = clearedContext(canvas, columns, lines);
        if (!context) return;
        drawing.draw(context, input, resources, scale);
        holdsPicture.current = true;
      }
      keepsUp.current = true;
      canvas.dataset["rendered"] = "";
    };
    show().catch((error: unknown) =>
      console.error(`Template ${index + 1} of row "${row.label}" could not be drawn`, error),
    );
    return () => {
      isCurrent = false;
      delete canvas.dataset["rendered"];
    };
  }, [
    row,
    index,
    localeCode,
    pixelScale,
    columns,
    loader,
    fonts,
    restorations,
    refinements,
    paced,
    drawing,
    isNear,
  ]);

  return (
    <canvas
      ref={surface}
      width={0}
      height={0}
      lang="en"
      dir="ltr"
      className={styles.template}
      style={{
        width: columns / pixelRatio,
        height: row.templateHeight * displayScale,
        borderRadius: cornerRadius,
      }}
    />
  );
}, drawsTheSame);

/** Out of view the canvas may lose its picture, and when it goes it does. */
function useRest(
  surface: RefObject<HTMLCanvasElement | null>,
  isNear: boolean,
  holdsPicture: RefObject<boolean>,
): void {
  useLayoutEffect(() => {
    const canvas = surface.current;
    if (!canvas || isNear) return undefined;
    return rest(canvas, () => {
      holdsPicture.current = false;
    });
  }, [surface, isNear, holdsPicture]);
  useLayoutEffect(() => {
    const canvas = surface.current;
    return () => {
      holdsPicture.current = false;
      if (canvas) dropPixels(canvas);
    };
  }, [surface, holdsPicture]);
}

/** How often there was reason to draw anew because the graphics driver had lost the pixels. */
function useRestorations(surface: RefObject<HTMLCanvasElement | null>): number {
  const [restorations, setRestorations] = useState(0);
  useLayoutEffect(() => {
    const canvas = surface.current;
    const onRestored = () => setRestorations((before) => before + 1);
    canvas?.addEventListener("contextrestored", onRestored);
    return () => canvas?.removeEventListener("contextrestored", onRestored);
  }, [surface]);
  return restorations;
}
