import { type ReactElement, useLayoutEffect, useState } from "react";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { caretRects } from "./fieldText.ts";
import styles from "./InlineTextEditor.module.css";

/** The width in screen pixels. */
const CARET_WIDTH = 2;

interface TextCaretProps {
  readonly field: HTMLElement;
  /** The screen pixels of one unit of the field. */
  readonly scale: number;
  readonly color: CodableColor;
}

/** The page's own caret is a unit wide, and so next to invisible where the canvas is drawn small. */
export function TextCaret({ field, scale, color }: TextCaretProps): ReactElement | null {
  const [place, setPlace] = useState<DOMRect>();

  useLayoutEffect(() => {
    let shown: DOMRect | undefined;
    /** How far down the window a key or a press has sent the caret. */
    let aim: number | undefined;
    const follow = () => {
      shown = nearest(caretRects(field), aim);
      const { left, top } = field.parentElement!.getBoundingClientRect();
      setPlace(shown && new DOMRect(shown.x - left, shown.y - top, CARET_WIDTH, shown.height));
    };
    const onKeyDown = ({ key }: KeyboardEvent) => (aim = shown && aimOf(key, shown));
    const onPointerDown = ({ clientY }: PointerEvent) => (aim = clientY);
    follow();
    document.addEventListener("selectionchange", follow);
    field.addEventListener("keydown", onKeyDown);
    field.addEventListener("pointerdown", onPointerDown);
    return () => {
      document.removeEventListener("selectionchange", follow);
      field.removeEventListener("keydown", onKeyDown);
      field.removeEventListener("pointerdown", onPointerDown);
    };
  }, [field, scale]);

  if (!place) return null;
  const { x, y, width, height } = place;
  return (
    <span
      // Anew at each place, where it first stands still.
      key={`${x} ${y}`}
      className={styles.caret}
      style={{
        left: (x - width / 2) / scale,
        top: y / scale,
        width: width / scale,
        height: height / scale,
        background: CodableColor.css(color),
      }}
    />
  );
}

/** A caret at the end of a wrapped line is at the start of the next one as well. */
function nearest(places: readonly DOMRect[], aim: number | undefined): DOMRect | undefined {
  if (aim === undefined) return places.at(-1);
  const distance = (place: DOMRect) => Math.abs(middleOf(place) - aim);
  return places.toSorted((a, b) => distance(a) - distance(b))[0];
}

function aimOf(key: string, from: DOMRect): number | undefined {
  if (key === "Home" || key === "End") return middleOf(from);
  if (key === "ArrowUp") return middleOf(from) - from.height;
  if (key === "ArrowDown") return middleOf(from) + from.height;
  return undefined;
}

function middleOf({ y, height }: DOMRect): number {
  return y + height / 2;
}
