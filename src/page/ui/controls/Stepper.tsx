import type { ReactElement } from "react";
import { clamp } from "#domain/core/numbers.ts";
import styles from "./Stepper.module.css";

interface StepperProps {
  readonly label: string;
  readonly value: number;
  readonly min: number;
  readonly max: number;
  readonly onChange: (value: number) => void;
}

const STEPS = [
  { step: -1, name: "Fewer", glyph: "\u2212" },
  { step: 1, name: "More", glyph: "+" },
] as const;

export function Stepper({ label, value, min, max, onChange }: StepperProps): ReactElement {
  return (
    <span role="group" aria-label={label} className={styles.stepper}>
      <span className={styles.value}>{value}</span>
      <span className={styles.buttons}>
        {STEPS.map(({ step, name, glyph }) => (
          <button
            key={name}
            type="button"
            className={styles.button}
            aria-label={`${name} ${label}`}
            disabled={step < 0 ? value <= min : value >= max}
            onClick={() => onChange(clamp(value + step, min, max))}
          >
            {glyph}
          </button>
        ))}
      </span>
    </span>
  );
}
