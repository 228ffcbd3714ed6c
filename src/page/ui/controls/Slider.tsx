/** Sliders with the number that they set beside them. */
import type { ReactElement } from "react";
import { clamp, roundedHalfAway } from "#domain/core/numbers.ts";
import { parseDecimal } from "#domain/core/typedNumbers.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Tip } from "../Tip.tsx";
import { Row } from "./layout.tsx";
import { NumberField } from "./NumberField.tsx";
import { RangeInput, type RangeInputProps } from "./RangeInput.tsx";
import styles from "./Slider.module.css";

interface SliderProps {
  readonly label: string;
  readonly value: number;
  readonly min: number;
  readonly max: number;
  readonly onChange: (value: number) => void;
  readonly disabled?: boolean;
}

interface ReadoutSliderProps extends SliderProps {
  /**
   * Both the text beside the slider and what assistive technology reads as its value, so the two
   * agree.
   */
  readonly readout: string;
  readonly readoutWidth?: number;
}

export function Slider({ readout, readoutWidth = 28, ...range }: ReadoutSliderProps): ReactElement {
  return (
    <span className={styles.slider}>
      <span className={styles.short}>
        <RangeInput {...range} valueText={readout} />
      </span>
      <span className={styles.readout} style={{ width: readoutWidth }}>
        <bdi dir="ltr">{readout}</bdi>
      </span>
    </span>
  );
}

/**
 * Takes `dir` for a slider whose value is a place on the canvas, where right must mean more in a
 * right-to-left interface too.
 */
interface SliderRowProps extends SliderProps, Pick<RangeInputProps, "dir"> {
  readonly format?: (value: number) => string;
}

export function SliderRow({ format = rounded, ...range }: SliderRowProps): ReactElement {
  const readout = format(range.value);
  return (
    <Row label={range.label} labelWidth={60}>
      <RangeInput {...range} valueText={readout} />
      <span className={styles.readout} style={{ width: 36 }}>
        <bdi dir="ltr">{readout}</bdi>
      </span>
    </Row>
  );
}

/**
 * Rounds what is shown and leaves the slider its exact value: 62.5 reads 63.
 */
function rounded(value: number): string {
  return String(roundedHalfAway(value));
}

interface SliderFieldRowProps extends Omit<SliderProps, "onChange" | "disabled"> {
  /** `continuous` marks the ticks of a drag, which the editor folds into one step. */
  readonly onChange: (value: number, continuous: boolean) => void;
  /**
   * Reported as it is, without the clamp that a typed number gets, so it has to lie between `min`
   * and `max`.
   */
  readonly resetValue?: number;
  readonly unit?: string;
}

/**
 * A slider with a field for the same value. The slider's changes are all reported as continuous,
 * its key steps included; a typed number and a reset are not, so each of them stands as a step of
 * its own.
 */
export function SliderFieldRow(props: SliderFieldRowProps): ReactElement {
  const { label, value, min, max, onChange, resetValue = 0, unit = "" } = props;
  // Halves go up: 2.5 gives 3 and -2.5 gives -2. The field starts from this whole number, while
  // the slider stands at the exact value.
  const shown = String(Math.round(value));
  return (
    <Row
      labelWidth={60}
      label={
        <Tip label={t("Double-click to reset")}>
          <span onDoubleClick={() => onChange(resetValue, false)}>{label}</span>
        </Tip>
      }
    >
      <RangeInput
        label={label}
        value={value}
        valueText={shown + unit}
        min={min}
        max={max}
        onChange={(next) => onChange(next, true)}
      />
      <NumberField
        // English in every interface language.
        label={`${label} value`}
        value={shown}
        suffix={unit}
        onCommit={(text) => {
          // Text that is no number is dropped and the value stays. With a range of 0 to 100, a
          // typed 150 is reported as 100.
          const number = parseDecimal(text);
          if (number !== undefined) onChange(clamp(number, min, max), false);
        }}
      />
    </Row>
  );
}
