import type { ComponentProps, ReactElement, ReactNode } from "react";
import { Button } from "../Button.tsx";
import { classes } from "../classes.ts";
import { Icon, type IconName } from "../Icon.tsx";
import { Tip } from "../Tip.tsx";
import { Chevron } from "./Chevron.tsx";
import { Panel } from "./Panel.tsx";
import styles from "./TriggerButton.module.css";

interface TriggerButtonProps extends Omit<ComponentProps<"button">, "title" | "children"> {
  readonly icon?: IconName | ReactElement;
  /** A short summary of the setting. */
  readonly label?: string | undefined;
  readonly title: string;
  /** What a small dot stands for, to those who don't see it. */
  readonly dot?: string | undefined;
  readonly bordered?: boolean;
}

/** The bar's pop-up button, which opens a panel or a menu. */
export function TriggerButton(props: TriggerButtonProps): ReactElement {
  const { icon, label, title, dot, bordered = false, className, ...rest } = props;
  const shown = [label && !title.includes(label) && label, dot].filter(Boolean);
  return (
    <Tip label={title} {...rest}>
      <Button
        look={bordered ? "outline" : "ghost"}
        size={bordered ? "small" : "tiny"}
        aria-label={title}
        aria-description={shown.join(", ") || undefined}
        className={classes(styles.trigger, bordered && styles.bordered, className)}
      >
        {typeof icon === "string" ? <Icon name={icon} /> : icon}
        {label && <span className={styles.label}>{label}</span>}
        {dot && <span className={styles.dot} />}
        <Chevron />
      </Button>
    </Tip>
  );
}

interface PopoverButtonProps extends Omit<TriggerButtonProps, "content"> {
  readonly popoverTitle?: string;
  readonly width: number;
  readonly content: ReactNode | ((close: () => void) => ReactNode);
}

export function PopoverButton(props: PopoverButtonProps): ReactElement {
  const { popoverTitle, width, content, ...trigger } = props;
  return (
    <Panel
      trigger={<TriggerButton {...trigger} />}
      title={popoverTitle ?? trigger.title}
      width={width}
    >
      {content}
    </Panel>
  );
}
