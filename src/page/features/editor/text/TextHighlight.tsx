import { type ReactElement, useLayoutEffect, useState } from "react";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { selectionIn } from "./fieldText.ts";
import styles from "./InlineTextEditor.module.css";

interface TextHighlightProps {
  readonly field: HTMLElement;
  /** The screen pixels of one unit of the field. */
  readonly scale: number;
  /** The text's colour: what it can be read on, its highlight can be seen on. */
  readonly color: CodableColor;
}

/**
 * Lies behind all selected letters. The page's own highlight of a line would hide what hangs down
 * from the line above in tightly set text.
 */
export function TextHighlight({ field, scale, color }: TextHighlightProps): ReactElement {
  /** Each place once, since a word and its letters have the same. */
  const [places, setPlaces] = useState<ReadonlyMap<string, DOMRect>>(new Map());

  useLayoutEffect(() => {
    const follow = () => {
      const { left, top } = field.parentElement!.getBoundingClientRect();
      const selected = selectionIn(field) && document.getSelection()?.getRangeAt(0);
      const rects = [...(selected?.getClientRects() ?? [])];
      const inBox = rects.map(
        ({ x, y, width, height }) => new DOMRect(x - left, y - top, width, height),
      );
      setPlaces(new Map(inBox.map((place) => [JSON.stringify(place), place])));
    };
    follow();
    document.addEventListener("selectionchange", follow);
    return () => document.removeEventListener("selectionchange", follow);
  }, [field, scale]);

  return (
    <div aria-hidden className={styles.highlight} style={{ color: CodableColor.css(color) }}>
      {[...places].map(([key, { x, y, width, height }]) => (
        <span
          key={key}
          style={{
            left: x / scale,
            top: y / scale,
            width: width / scale,
            height: height / scale,
          }}
        />
      ))}
    </div>
  );
}
