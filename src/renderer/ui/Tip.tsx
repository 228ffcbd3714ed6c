import { Tooltip } from "@base-ui/react/tooltip";
import { cloneElement, type ComponentProps, type ReactElement } from "react";
import { INSIDE_PAGE } from "./menus/insidePage.ts";
import styles from "./Tip.module.css";

/** How long the pointer rests on a control before its tooltip opens, the same in the whole window. */
export const TIP_DELAY_MS = 500;

interface TipProps extends Omit<ComponentProps<"button">, "children"> {
  readonly label?: string | undefined;
  readonly children: ReactElement<{ disabled?: boolean }>;
}

/**
 * A tooltip on hover. What else it is given reaches the wrapped element, so a `Tip` may itself be
 * the trigger of a menu or panel.
 */
export function Tip({ label, disabled, children, ...rest }: TipProps): ReactElement {
  // The tooltip's trigger would take `disabled` for itself and leave the button pressable.
  const element = disabled ? cloneElement(children, { disabled }) : children;
  return (
    <Tooltip.Root disabled={!label} onOpenChange={openOnHoverOnly}>
      <Tooltip.Trigger delay={TIP_DELAY_MS} render={element} {...rest} />
      <Tooltip.Portal>
        <Tooltip.Positioner className={styles.positioner} sideOffset={6} {...INSIDE_PAGE}>
          <Tooltip.Popup className={styles.popup}>{label}</Tooltip.Popup>
        </Tooltip.Positioner>
      </Tooltip.Portal>
    </Tooltip.Root>
  );
}

function openOnHoverOnly(open: boolean, details: Tooltip.Root.ChangeEventDetails): void {
  if (open && details.reason !== "trigger-hover") details.cancel();
}
