/*
 * Turns a drag over a small square into the centre of a gradient, with both coordinates as shares
 * from 0 to 1, and shows it as a dot on two crossing lines and as text. Ticks of the drag are
 * reported as continuous, a reset to the middle as a single change. The dot moves only once the
 * owner hands back the changed config.
 */
import type { ReactElement } from "react";
import { clamp } from "#domain/core/numbers.ts";
import { inSense, t } from "#page/lib/interfaceLanguage.ts";
import { pointerDrag } from "#page/lib/pointerDrag.ts";
import { Button } from "#page/ui/Button.tsx";
import styles from "./fills.module.css";
import type { GradientEditorProps } from "./GradientEditorProps.ts";
import { wholePercent } from "./wholePercent.ts";

/** The room between the square's edge and the place of a centre in the corner, in pixels. */
const MARGIN = 4;
/** The side of the area over which the centre moves. */
const AREA = 40;

const CENTER = inSense("Center", "of a gradient");

/** Where the rings or rays of a gradient start. */
export function CenterControls({ config, onChange }: GradientEditorProps): ReactElement {
  const { centerX, centerY } = config;
  // Coordinates beyond the area stick to its edge: an x of 1.3 becomes 1, an x of -0.2 becomes 0.
  const drag = pointerDrag(
    (x, y) => onChange({ ...config, centerX: clamp(x, 0, 1), centerY: clamp(y, 0, 1) }, true),
    MARGIN,
  );
  // Pixels from the square's edge: a share of 0 lies at 4, 0.5 at 4 + 40 × 0.5 = 24, and 1 at 44.
  const left = MARGIN + AREA * centerX;
  const top = MARGIN + AREA * centerY;
  return (
    <div className={styles.placement}>
      <div
        {...drag}
        role="slider"
        aria-label={CENTER}
        aria-valuenow={Math.trunc(centerX * 100)}
        aria-valuetext={`X ${wholePercent(centerX)}, Y ${wholePercent(centerY)}`}
        className={styles.center}
      >
        <span className={styles.centerColumn} style={{ left }} />
        <span className={styles.centerLine} style={{ top }} />
        <span className={styles.centerDot} style={{ left, top }} />
      </div>
      <div className={styles.centerTexts}>
        <span>{CENTER}</span>
        <span className={styles.hint}>
          {`${t("X: ")}${Math.trunc(centerX * 100)}${t("% Y: ")}${wholePercent(centerY)}`}
        </span>
        <Button
          size="tiny"
          disabled={centerX === 0.5 && centerY === 0.5}
          onClick={() => onChange({ ...config, centerX: 0.5, centerY: 0.5 }, false)}
        >
          {t("Reset")}
        </Button>
      </div>
    </div>
  );
}
