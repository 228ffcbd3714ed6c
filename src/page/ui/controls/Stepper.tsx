/*
 * Shows a number with one button that lowers it and one that raises it, both drawn from STEPS and
 * held between `min` and `max`.
 */
import type { ReactElement } from "react";
import { clamp } from "#domain/core/numbers.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import styles from "./Stepper.module.css";

interface StepperProps {
  readonly label: string;
  readonly value: number;
  readonly min: number;
  readonly max: number;
  /** Told as a change of the value: the one that shows may be older than the last press. */
  readonly onStep: (stepped: (value: number) => number) => void;
}

/**
 * The names are functions, so the words are looked up at each render and not once when the module
 * loads.
 */
const STEPS = [
  { step: -1, name: (label: string) => t("Fewer %@", label), glyph: "\u2212" },
  { step: 1, name: (label: string) => t("More %@", label), glyph: "+" },
];

/**
 * The shown value disables the buttons, but the clamp works on the owner's: two quick presses at
 * 19 of 20 still give 20.
 */
export function Stepper({ label, value, min, max, onStep }: StepperProps): ReactElement {
  return (
    <span role="group" aria-label={label} className={styles.stepper}>
      <span className={styles.value}>{value}</span>
      <span className={styles.buttons}>
        {STEPS.map(({ step, name, glyph }) => (
          <button
            key={step}
            type="button"
            className={styles.button}
            aria-label={name(label)}
            disabled={step < 0 ? value <= min : value >= max}
            onClick={() => onStep((current) => clamp(current + step, min, max))}
          >
            {glyph}
          </button>
        ))}
      </span>
    </span>
  );
}
