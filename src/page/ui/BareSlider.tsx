import { DirectionProvider } from "@base-ui/react/direction-provider";
import { Slider as Base } from "@base-ui/react/slider";
import type { CSSProperties, ReactElement } from "react";
import { classes } from "./classes.ts";
import styles from "./BareSlider.module.css";

export interface BareSliderProps extends Omit<
  Base.Root.Props<readonly number[]>,
  "value" | "defaultValue" | "children"
> {
  readonly value?: readonly number[];
  readonly defaultValue?: readonly number[];
  /** The name of every thumb for assistive technology. */
  readonly label?: string;
  /** The value as it stands beside the slider, for assistive technology. */
  readonly valueText?: string | undefined;
  /** Paints the track (a hue strip); a painted track is thicker and shows no filled range. */
  readonly trackStyle?: CSSProperties | undefined;
}

/** A slider without label or number: one thumb a value, two where no values are given. */
export function BareSlider({
  label,
  valueText,
  trackStyle,
  // A painted track reads from left to right in every interface, so its thumb has to as well.
  dir = trackStyle && "ltr",
  min = 0,
  max = 100,
  className,
  ...rest
}: BareSliderProps): ReactElement {
  const thumbs = rest.value ?? rest.defaultValue ?? [min, max];
  const slider = (
    <Base.Root
      dir={dir}
      min={min}
      max={max}
      thumbAlignment="edge"
      className={classes(styles.root, typeof className === "string" && className)}
      {...rest}
      defaultValue={rest.value ? undefined : thumbs}
    >
      <Base.Control className={classes(styles.control, trackStyle && styles.paintedControl)}>
        <Base.Track
          className={classes(styles.track, trackStyle && styles.painted)}
          style={trackStyle}
        >
          {trackStyle ? null : <Base.Indicator className={styles.range} />}
          {thumbs.map((_, index) => (
            <Base.Thumb
              // A slider's thumbs never change places.
              key={index}
              index={index}
              className={styles.thumb}
              {...(label === undefined ? {} : { getAriaLabel: () => label })}
              {...(valueText === undefined ? {} : { getAriaValueText: () => valueText })}
            />
          ))}
        </Base.Track>
      </Base.Control>
    </Base.Root>
  );
  return dir === "ltr" ? <DirectionProvider direction="ltr">{slider}</DirectionProvider> : slider;
}
