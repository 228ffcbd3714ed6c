/*
 * Edits the stops of a gradient on a bar: a press on the bar adds a stop, a press on a stop
 * selects it and starts a drag, and the controls below recolour or remove the selected one. The
 * stops belong to the owner's config; only the selected id and the measured bar are kept here. A
 * drag runs from `grab` through `drag` to `drop`, and each relies on the one before: `grab`
 * measures and captures the pointer, `drag` needs both, and `drop` puts the stops in order.
 */
import { type KeyboardEvent, type PointerEvent, type ReactElement, useRef, useState } from "react";
import { clamp } from "#domain/core/numbers.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { GradientConfig } from "#domain/document/fills/GradientConfig.ts";
import { horizontalGradientCss } from "#page/lib/gradientCss.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { ColorWell } from "../properties/ColorWell.tsx";
import styles from "./fills.module.css";
import type { GradientEditorProps } from "./GradientEditorProps.ts";
import { wholePercent } from "./wholePercent.ts";

/** The stops on their bar, and what can be done with the selected one. */
export function GradientStopEditor({ config, onChange }: GradientEditorProps): ReactElement {
  const editor = useRef<HTMLDivElement>(null);
  const bar = useRef<HTMLDivElement>(null);
  /** Measured once a press, so that the moves of a drag cause no layout. */
  const box = useRef(new DOMRect());
  const [selectedId, setSelectedId] = useState<string>();
  const { stops } = config;
  // Before the first press, or once the selected stop is gone, the first stop counts as selected.
  // The result is undefined only if there are no stops.
  const selected = stops.find(({ id }) => id === selectedId) ?? stops[0];
  // Two stops have to remain: of three one can go, of two none.
  const canRemove = stops.length > 2;

  // Has to run before `locationOf`, which divides by the measured width; the initial rectangle has
  // a width of 0.
  const measure = () => {
    if (bar.current) box.current = bar.current.getBoundingClientRect();
  };
  // On a bar that starts at 100 and is 200 wide, a pointer at 150 gives 0.25, and one at 350 is
  // held at 1.
  const locationOf = ({ clientX }: PointerEvent) =>
    clamp((clientX - box.current.left) / box.current.width, 0, 1);

  const addStop = (event: PointerEvent) => {
    // A press on a stop bubbles up to the bar and must not add a second stop there. Buttons other
    // than the main one are ignored.
    if (event.target !== event.currentTarget || event.button !== 0) return;
    measure();
    const location = locationOf(event);
    // The new stop starts with the colour computed for that place from the stops there are so far,
    // so this comes before the adding.
    const color = GradientConfig.interpolatedColor(config, location);
    const added = GradientConfig.addingStop(config, color, location);
    setSelectedId(added.stopId);
    editor.current?.focus();
    onChange(added.gradient, false);
  };
  const grab = (event: PointerEvent, stopId: string) => {
    if (event.button !== 0) return;
    // With the capture, moves reach this stop even when the pointer has left it. Its end, by
    // release or by cancellation, is what calls `drop`.
    event.currentTarget.setPointerCapture(event.pointerId);
    measure();
    setSelectedId(stopId);
    editor.current?.focus();
  };
  const drag = (event: PointerEvent, stopId: string) => {
    // `buttons` is a set of bits, so 1 means that the main button alone is held. This leaves out
    // mere hovering and moves without a capture from `grab`.
    if (event.buttons !== 1 || !event.currentTarget.hasPointerCapture(event.pointerId)) return;
    onChange(GradientConfig.movingStop(config, stopId, locationOf(event)), true);
  };
  /** The stops are sorted only now: during the drag one may pass its neighbours and come back. */
  const drop = () => {
    // Compared by identity: if `sorted` hands back the same config, nothing is reported, as after
    // a plain click on a stop in order. A new order is reported as continuous, so that it joins
    // the drag's step.
    const sorted = GradientConfig.sorted(config);
    if (sorted !== config) onChange(sorted, true);
  };

  const removeSelected = () => {
    // At two stops the Delete key is still consumed by the handler below, but nothing is removed.
    if (selected && canRemove) onChange(GradientConfig.removingStop(config, selected.id), false);
  };
  /** The controls inside keep their keys. These would delete the selected shape. */
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.target !== event.currentTarget) return;
    if (event.key !== "Delete" && event.key !== "Backspace") return;
    event.preventDefault();
    event.stopPropagation();
    removeSelected();
  };

  // The stops are outside the tab order and the group takes the focus for them. That is why adding
  // and grabbing focus it by hand: the next Delete then has the group itself as its target.
  return (
    <div
      ref={editor}
      role="group"
      tabIndex={0}
      aria-label={t("Gradient stops")}
      className={styles.stopEditor}
      onKeyDown={onKeyDown}
    >
      <div
        ref={bar}
        className={styles.bar}
        style={{ background: horizontalGradientCss(config) }}
        // A press gives the focus to the editor, and selects no text.
        onMouseDown={(event) => event.preventDefault()}
        onPointerDown={addStop}
      >
        {stops.map(({ id, location, colorData }) => (
          <button
            key={id}
            type="button"
            tabIndex={-1}
            aria-label={wholePercent(location)}
            aria-pressed={id === selected?.id}
            className={styles.stop}
            style={{ left: `${location * 100}%`, background: CodableColor.css(colorData) }}
            onPointerDown={(event) => grab(event, id)}
            onPointerMove={(event) => drag(event, id)}
            onLostPointerCapture={drop}
          />
        ))}
      </div>
      <div className={styles.stopControls}>
        {selected ? (
          <>
            <ColorWell
              label={t("Stop color")}
              color={selected.colorData}
              onChange={(color) =>
                onChange(GradientConfig.withStopColor(config, selected.id, color), true)
              }
            />
            <span className={styles.readout}>{wholePercent(selected.location)}</span>
            <IconButton
              label={t("Remove stop")}
              title={t("Remove stop (min 2)")}
              icon="removeStop"
              disabled={!canRemove}
              onClick={removeSelected}
            />
          </>
        ) : (
          <span className={styles.hint}>{t("Click bar to add stops")}</span>
        )}
        <IconButton
          label={t("Reverse gradient")}
          icon="reverse"
          className={styles.last}
          onClick={() => onChange(GradientConfig.reversed(config), false)}
        />
      </div>
    </div>
  );
}
