/*
 * Draws one slider for X and one for Y under a shared label, and reports them as a pair: whichever
 * slider moves, the owner gets both numbers. No state is kept here, so the sliders show what the
 * owner passes back after a change.
 */
import type { ReactElement } from "react";
import { RangeInput, type RangeInputProps } from "#page/ui/controls/RangeInput.tsx";
import styles from "./fills.module.css";
import { wholePercent } from "./wholePercent.ts";

interface AxisSlidersProps extends Pick<RangeInputProps, "dir"> {
  readonly label: string;
  readonly x: number;
  readonly y: number;
  readonly range?: { readonly min: number; readonly max: number };
  readonly format?: (value: number) => string;
  readonly disabled: boolean;
  readonly onChange: (x: number, y: number) => void;
}

/**
 * Stands in when the owner gives no range. It goes with the default format, which takes shares
 * from 0 to 1.
 */
const SHARE = { min: 0, max: 1 };

/** A setting that has a value along each axis. */
export function AxisSliders(props: AxisSlidersProps): ReactElement {
  const { label, x, y, range = SHARE, format = wholePercent, disabled, dir, onChange } = props;
  // Each change closes over the other axis's value from this render: with x 0.2 and y 0.5, moving
  // Y to 0.7 reports (0.2, 0.7).
  const axes = [
    { axis: "X", value: x, change: (value: number) => onChange(value, y) },
    { axis: "Y", value: y, change: (value: number) => onChange(x, value) },
  ];
  return (
    <div className={styles.axes}>
      <span className={styles.hint}>{label}</span>
      {axes.map(({ axis, value, change }) => (
        <div key={axis} className={styles.axis}>
          <span className={styles.hint}>{axis}</span>
          <RangeInput
            label={`${label} ${axis}`}
            value={value}
            valueText={format(value)}
            {...range}
            disabled={disabled}
            dir={dir}
            onChange={change}
          />
          <span className={styles.readout}>
            <bdi dir="ltr">{format(value)}</bdi>
          </span>
        </div>
      ))}
    </div>
  );
}
