/*
 * Turns a drag or a key press on a separator into a width for its owner. It keeps no width itself:
 * each new one goes through `onChange`, held within the bounds, and shows once the owner passes it
 * back as `value`. A ref remembers where a drag began, and its being null means that none is under
 * way.
 */
import { type KeyboardEvent, type PointerEvent, type ReactElement, useRef } from "react";
import { clamp } from "#domain/core/numbers.ts";
import styles from "./ResizableDivider.module.css";

interface ResizableDividerProps {
  readonly label: string;
  readonly value: number;
  readonly min: number;
  readonly max: number;
  /** Set for a right-to-left interface, where the panel lies on the other side. */
  readonly reverse: boolean;
  readonly onChange: (width: number) => void;
  readonly onReset: () => void;
}

/** The leading edge of a side panel, dragged or moved with the arrow keys to set its width. */
export function ResizableDivider(props: ResizableDividerProps): ReactElement {
  const { value, min, max } = props;
  const start = useRef<{ x: number; width: number }>(null);
  // Moving right narrows a panel that has the divider on its left edge, and widens one that has it
  // on its right.
  const sign = props.reverse ? 1 : -1;
  const report = (width: number) => props.onChange(clamp(width, min, max));

  const follow = (event: PointerEvent) => {
    // Measured from the press, so overshooting a bound adds no lasting offset. Pressed at x 300
    // with width 250 and sign -1, a pointer at 280 gives 250 + 20 = 270.
    if (start.current) report(start.current.width + sign * (event.clientX - start.current.x));
  };
  const onKeyDown = (event: KeyboardEvent) => {
    const step = event.shiftKey ? 10 : 1;
    const widths: Record<string, number> = {
      Home: min,
      End: max,
      ArrowRight: value + sign * step,
      ArrowLeft: value - sign * step,
    };
    const width = widths[event.key];
    // Keys without a width go on to the browser and to handlers further up.
    if (width === undefined) return;
    event.preventDefault();
    event.stopPropagation();
    report(width);
  };

  return (
    <div
      role="separator"
      aria-orientation="vertical"
      aria-label={props.label}
      aria-valuenow={Math.round(value)}
      aria-valuemin={min}
      aria-valuemax={max}
      tabIndex={0}
      className={styles.divider}
      onPointerDown={(event) => {
        if (event.button !== 0) return;
        event.preventDefault();
        event.currentTarget.focus();
        // With the capture, moves and the release arrive here even when the pointer has left the
        // narrow strip.
        event.currentTarget.setPointerCapture(event.pointerId);
        start.current = { x: event.clientX, width: value };
      }}
      onPointerMove={follow}
      onPointerUp={(event) => {
        // The last position has to count before the start is cleared, as `follow` does nothing
        // without it.
        follow(event);
        start.current = null;
      }}
      onLostPointerCapture={() => {
        start.current = null;
      }}
      onDoubleClick={props.onReset}
      onKeyDown={onKeyDown}
    />
  );
}
