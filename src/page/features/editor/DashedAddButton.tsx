import type { MouseEventHandler, ReactElement } from "react";
import { classes } from "#page/ui/classes.ts";
import { Icon } from "#page/ui/Icon.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import styles from "./DashedAddButton.module.css";

interface DashedAddButtonProps {
  readonly label: string;
  readonly width?: number | string;
  readonly height: number;
  readonly className?: string | undefined;
  readonly onClick: MouseEventHandler;
}

/** An empty place that offers to fill it. */
export function DashedAddButton(props: DashedAddButtonProps): ReactElement {
  const { label, width, height, className, onClick } = props;
  return (
    <Tip label={label}>
      <button
        type="button"
        aria-label={label}
        className={classes(styles.button, className)}
        style={{ width, height }}
        onClick={onClick}
      >
        <Icon name="plus" size={20} />
      </button>
    </Tip>
  );
}
