/*
 * Shows a percentage as a text field and a slider that report through the same onChange. It keeps
 * no value itself, so both follow what the parent passes back.
 */
import type { ReactElement } from "react";
import { clamp, roundedHalfAway } from "#domain/core/numbers.ts";
import { parseDecimal } from "#domain/core/typedNumbers.ts";
import { NumberField } from "#page/ui/controls/NumberField.tsx";
import { RangeInput } from "#page/ui/controls/RangeInput.tsx";
import styles from "./ShowcaseSettingsPanel.module.css";

interface PercentRowProps {
  readonly label: string;
  readonly value: number;
  readonly min: number;
  readonly max: number;
  readonly onChange: (value: number) => void;
}

/** A percentage in steps of a half, to be typed or dragged. */
export function PercentRow({ label, value, min, max, onChange }: PercentRowProps): ReactElement {
  const valueText = `${value.toFixed(1)}%`;
  const type = (text: string) => {
    // Text that is no number changes nothing.
    const typed = parseDecimal(text.replace("%", ""));
    // Clamped first, then doubled, rounded and halved: 7.25 gives 14.5, then 15, then 7.5.
    if (typed !== undefined) onChange(roundedHalfAway(2 * clamp(typed, min, max)) / 2);
  };
  return (
    <div>
      <div className={styles.percent}>
        <span>{label}</span>
        <NumberField label={label} width={56} value={valueText} onCommit={type} />
      </div>
      <RangeInput {...{ label, value, valueText, min, max, onChange }} step={0.5} />
    </div>
  );
}
