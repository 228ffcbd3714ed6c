import type { ComponentProps, ReactElement } from "react";
import { classes } from "../classes.ts";
import { Icon, type IconName } from "../Icon.tsx";
import { Tip } from "../Tip.tsx";
import styles from "./IconButton.module.css";

interface IconButtonProps extends Omit<ComponentProps<"button">, "title" | "children"> {
  readonly label: string;
  /** The tooltip; the label when not given. */
  readonly title?: string | undefined;
  /** A picture of the caller's own where no glyph serves. */
  readonly icon: IconName | ReactElement;
  readonly iconSize?: number;
  readonly rotate?: number;
  readonly destructive?: boolean;
}

export function IconButton({
  label,
  title = label,
  icon,
  iconSize = 14,
  rotate = 0,
  destructive = false,
  className,
  ...rest
}: IconButtonProps): ReactElement {
  return (
    <Tip label={title} {...rest}>
      <button
        type="button"
        aria-label={label}
        className={classes(styles.button, destructive && styles.destructive, className)}
      >
        {typeof icon === "string" ? <Icon name={icon} size={iconSize} rotate={rotate} /> : icon}
      </button>
    </Tip>
  );
}
