import type { CSSProperties, ReactElement } from "react";
import { BareSlider } from "../BareSlider.tsx";
import { keepOwnKeys } from "./keepOwnKeys.ts";

export interface RangeInputProps {
  readonly label: string;
  readonly value: number;
  /** What stands beside the slider; the bare number where nothing does. */
  readonly valueText?: string;
  readonly min: number;
  readonly max: number;
  /** One two-hundredth of the range when not given. */
  readonly step?: number;
  /** Called for every tick of a drag and every key step. */
  readonly onChange: (value: number) => void;
  readonly trackStyle?: CSSProperties;
  readonly disabled?: boolean | undefined;
  /** Set for a place along the canvas, which runs from left to right in every interface. */
  readonly dir?: "ltr" | undefined;
}

export function RangeInput(props: RangeInputProps): ReactElement {
  const step = props.step ?? (props.max - props.min) / 200;
  return (
    <BareSlider
      label={props.label}
      valueText={props.valueText}
      value={[props.value]}
      min={props.min}
      max={props.max}
      step={step}
      largeStep={step * 10}
      disabled={props.disabled ?? false}
      dir={props.dir}
      trackStyle={props.trackStyle}
      onValueChange={([value]) => {
        if (value !== undefined) props.onChange(value);
      }}
      onKeyDown={keepOwnKeys}
    />
  );
}
