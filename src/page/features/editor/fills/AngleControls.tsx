/*
 * Lets the user set an angle by dragging on a round dial or by clicking one of eight arrows. It
 * keeps no angle of its own: the dial's gradient, its hand, the readout and the pressed arrow all
 * derive from the prop, so they move only when the owner passes the new value back.
 */
import type { ReactElement } from "react";
import { roundedHalfAway } from "#domain/core/numbers.ts";
import { GradientConfig } from "#domain/document/fills/GradientConfig.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { pointerDrag } from "#page/lib/pointerDrag.ts";
import { Icon } from "#page/ui/Icon.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import styles from "./fills.module.css";

interface AngleControlsProps {
  /** Degrees clockwise; 0 points up. */
  readonly angle: number;
  /**
   * Continuous is true for the stream of values during a drag and false for a single click on a
   * preset.
   */
  readonly onChange: (angle: number, continuous: boolean) => void;
}

const ANGLE_PRESETS = [0, 45, 90, 135, 180, 225, 270, 315];

export function AngleControls({ angle, onChange }: AngleControlsProps): ReactElement {
  // Cuts the fraction off for display only: 44.6 reads 44°, while the gradient and the hand use
  // the exact angle.
  const readout = `${Math.trunc(angle)}°`;
  // Moves the origin from the wheel's corner to its centre: a pointer at (0.5, 0), the middle of
  // the top edge, becomes (0, -0.5), which is straight up.
  const drag = pointerDrag((x, y) => onChange(GradientConfig.wheelAngle(x - 0.5, y - 0.5), true));
  return (
    <div className={styles.placement}>
      <div className={styles.dial}>
        <div
          {...drag}
          role="slider"
          aria-label={t("Angle")}
          aria-valuemin={0}
          aria-valuemax={360}
          aria-valuenow={Math.trunc(angle)}
          aria-valuetext={readout}
          className={styles.wheel}
          style={{
            background: `linear-gradient(${angle}deg, var(--surface-pressed), transparent)`,
          }}
        >
          <span className={styles.hand} style={{ rotate: `${angle}deg` }} />
        </div>
        <span className={styles.readout}>{readout}</span>
      </div>
      <div className={styles.angles}>
        {ANGLE_PRESETS.map((preset) => (
          <Tip key={preset} label={t("%lld°", preset)}>
            <button
              type="button"
              aria-label={t("%lld°", preset)}
              aria-pressed={roundedHalfAway(angle) === preset}
              className={styles.angle}
              onClick={() => onChange(preset, false)}
            >
              <Icon name="arrowUp" size={8} rotate={preset} />
            </button>
          </Tip>
        ))}
      </div>
    </div>
  );
}
