import { mergeProps } from "@base-ui/react/merge-props";
import { cloneElement, type ComponentProps, type ReactElement } from "react";

interface TipProps extends Omit<ComponentProps<"button">, "children"> {
  readonly label?: string | undefined;
  readonly children: ReactElement<ComponentProps<"button">>;
}

/**
 * A tooltip on hover. The element only carries its text: a project has a thousand such controls, and
 * `TipLayer` shows the one tooltip that is open. What else it is given reaches the wrapped element,
 * so a `Tip` may itself be the trigger of a menu or panel.
 */
export function Tip({ label, children, ...rest }: TipProps): ReactElement {
  const tip = { "data-tip": label || undefined };
  return cloneElement(children, { ...mergeProps<"button">(rest, children.props), ...tip });
}
