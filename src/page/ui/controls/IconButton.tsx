import type { ComponentProps, ReactElement } from "react";
import { endPress } from "#page/lib/presses.ts";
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
  /** It deletes what it stands at: a double-click leaves the neighbour, which comes in its place. */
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
  onClick,
  ...rest
}: IconButtonProps): ReactElement {
  const press: typeof onClick = (event) => {
    endPress();
    onClick?.(event);
  };
  return (
    <Tip label={title} {...rest} onClick={destructive ? press : onClick}>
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
