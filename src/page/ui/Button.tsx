/*
 * Renders the kit's button, with its look and size as classes. The remaining props are spread
 * last, so a caller may replace the default type, for instance with "submit".
 */
import type { ComponentProps, ReactElement } from "react";
import styles from "./Button.module.css";
import { classes } from "./classes.ts";

export interface ButtonProps extends ComponentProps<"button"> {
  readonly look?: "primary" | "outline" | "ghost" | "destructive";
  /** 28, 24 or 20 px high. */
  readonly size?: "large" | "small" | "tiny";
}

export function Button({
  look = "outline",
  size = "small",
  className,
  ...rest
}: ButtonProps): ReactElement {
  return (
    <button
      type="button"
      className={classes(styles.button, styles[look], styles[size], className)}
      {...rest}
    />
  );
}
