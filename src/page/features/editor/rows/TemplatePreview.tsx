/*
 * Shows one screenshot of a row in a dialog and lets the user step through the others by button or
 * arrow key. Each change of the index first loads what that screenshot needs, and only then does
 * an effect draw it on the canvas. The result of a load carries the index it was made for, so the
 * picture, its label and the status text can tell whether they match the screenshot that is now
 * asked for.
 */
import { type ReactElement, type RefObject, useEffect, useRef, useState } from "react";
import { clamp } from "#domain/core/numbers.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { useAsync } from "#page/lib/useAsync.ts";
import { Button } from "#page/ui/Button.tsx";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Modal } from "#page/ui/Modal.tsx";
import type { RenderResources } from "#render/RenderResources.ts";
import { drawFullSize, loadTemplate } from "#render/templates/renderTemplate.ts";
import styles from "./TemplatePreview.module.css";

interface TemplatePreviewProps {
  /** The row as the language showed it when the preview opened. */
  readonly row: ScreenshotRow;
  readonly localeCode: string;
  readonly startIndex: number;
  readonly loader: RenderResources;
  readonly onClose: () => void;
}

/** A row's screenshots one at a time, as they are exported. */
export function TemplatePreview(props: TemplatePreviewProps): ReactElement {
  const { row, localeCode, loader, onClose } = props;
  const count = row.templates.length;
  // Held within the row: with 3 screenshots, a start index of 5 opens the one at index 2.
  const [index, setIndex] = useState(Math.min(props.startIndex, count - 1));
  // Works from the current index and not the rendered one, so quick presses add up. Clamping
  // matters for the arrow keys, which have no disabled state: a step of 1 at the last screenshot
  // changes nothing.
  const step = (by: number) => setIndex((current) => clamp(current + by, 0, count - 1));
  const canvas = useRef<HTMLCanvasElement>(null);
  useArrowKeys(canvas, step);

  // The index is returned with the result because the user may have stepped on by the time it is
  // used. Files that couldn't be read don't fail the load; they are counted for the status text.
  const load = useAsync(async () => {
    const missing = await loadTemplate({ row, index, localeCode }, loader);
    return { index, missing: missing.length };
  }, [row, index, localeCode, loader]);
  const loaded = load.state === "loaded" ? load.value : undefined;
  // Draws loaded.index and not index, as that is the one whose resources are there. The canvas is
  // only hidden before the first load, not left out, so its ref is set when this runs.
  useEffect(() => {
    const context = canvas.current?.getContext("2d");
    if (!loaded || !context) return;
    drawFullSize(context, { row, index: loaded.index, localeCode }, loader);
  }, [loaded, row, localeCode, loader]);

  return (
    <Modal
      label={t("Screenshot preview")}
      className={styles.preview}
      backdropClassName={styles.backdrop}
      onDismiss={onClose}
    >
      {load.state === "failed" ? (
        <p role="alert" className={styles.status}>
          {t("Couldn't render the screenshot: ") + load.message}
        </p>
      ) : (
        <p className={styles.status}>{statusOf(index, loaded)}</p>
      )}
      <canvas
        ref={canvas}
        role="img"
        // English in every interface language.
        aria-label={`Screenshot ${(loaded?.index ?? index) + 1}`}
        hidden={!loaded}
        className={styles.picture}
        style={{ opacity: loaded?.index === index ? 1 : 0.6 }}
      />
      <div className={styles.controls}>
        {/* A row runs from left to right in every language. */}
        <div dir="ltr" className={styles.controls}>
          <IconButton
            label={t("Previous")}
            icon="chevronRight"
            rotate={180}
            disabled={index === 0}
            onClick={() => step(-1)}
          />
          <span dir="auto" aria-live="polite" className={styles.counter}>
            {t("%lld of %lld", index + 1, count)}
          </span>
          <IconButton
            label={t("Next")}
            icon="chevronRight"
            disabled={index === count - 1}
            onClick={() => step(1)}
          />
        </div>
        <Button autoFocus size="large" className={styles.close} onClick={onClose}>
          {t("Close")}
        </Button>
      </div>
    </Modal>
  );
}

function statusOf(index: number, loaded: { index: number; missing: number } | undefined): string {
  // Also true before anything is loaded, since undefined never equals an index. Below this line
  // the result belongs to the screenshot on show.
  if (loaded?.index !== index) return t("Rendering preview…");
  if (loaded.missing === 0) return "";
  return loaded.missing === 1
    ? t("1 image file could not be read")
    : t("%lld image files could not be read", loaded.missing);
}

/** The arrow keys step, but in a menu or a dialog above the preview, which may need them itself. */
function useArrowKeys(canvas: RefObject<Element | null>, step: (by: number) => void): void {
  // Without a dependency list this runs after every render, so the listener always calls the
  // latest step.
  useEffect(() => {
    const onKeyDown = (event: KeyboardEvent) => {
      const by = { ArrowLeft: -1, ArrowRight: 1 }[event.key];
      const preview = canvas.current?.closest('[role="dialog"]');
      // Focus on the body means that nothing has it, and then the keys still step. Focus on
      // anything else outside the preview's dialog counts as something above it.
      const isAbove =
        document.activeElement !== document.body && !preview?.matches(":focus-within");
      if (by === undefined || isAbove) return;
      event.preventDefault();
      event.stopPropagation();
      step(by);
    };
    // Listens in the capture phase, so it is asked before the elements inside, and stopPropagation
    // keeps a used key from reaching them. The removal needs the same flag, or the listener would
    // stay.
    window.addEventListener("keydown", onKeyDown, true);
    return () => window.removeEventListener("keydown", onKeyDown, true);
  });
}
