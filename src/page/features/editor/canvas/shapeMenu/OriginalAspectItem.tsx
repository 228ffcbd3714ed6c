import type { ReactElement } from "react";
import type { Size } from "#domain/core/geometry.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import type { ShapeMenuTarget } from "./ShapeMenuTarget.ts";

interface OriginalAspectItemProps {
  readonly target: ShapeMenuTarget;
  /** The size of the picture or artwork, once it is loaded. */
  readonly natural: Size | undefined;
}

/** Gives the shape the proportions of what it shows; its width stays. */
export function OriginalAspectItem(props: OriginalAspectItemProps): ReactElement | null {
  const { target, natural } = props;
  if (!natural || natural.width <= 0 || natural.height <= 0) return null;
  const height = (target.shape.width * natural.height) / natural.width;
  return (
    <TextMenuItem onClick={() => target.update((edited) => ({ ...edited, height }))}>
      {t("Restore Original Aspect Ratio")}
    </TextMenuItem>
  );
}
