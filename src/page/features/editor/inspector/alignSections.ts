/*
 * Lists the commands for arranging shapes as plain data, pairing each alignment or axis with its
 * label. The order of groups and entries is the order in which a consumer that maps over them
 * shows them. Labels are translated once, when the module loads.
 */
import type { Alignment, CenterAxis } from "#domain/canvas/ShapeArrange.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import type { IconName } from "#page/ui/Icon.tsx";

/**
 * Nothing here tells that distributing needs more shapes than aligning; SelectionInspector works
 * that out itself and allows it from three shapes on.
 */
export interface AlignEntry {
  readonly alignment: Alignment;
  readonly label: string;
  readonly icon: IconName;
}

/** The commands that line up several shapes, as menus group them. */
export const ALIGN_SECTIONS: readonly (readonly AlignEntry[])[] = [
  [
    { alignment: "left", label: t("Align Left"), icon: "alignShapesLeft" },
    { alignment: "centerH", label: t("Align Center"), icon: "alignShapesCenter" },
    { alignment: "right", label: t("Align Right"), icon: "alignShapesRight" },
  ],
  [
    { alignment: "top", label: t("Align Top"), icon: "alignShapesTop" },
    { alignment: "centerV", label: t("Align Middle"), icon: "alignShapesMiddle" },
    { alignment: "bottom", label: t("Align Bottom"), icon: "alignShapesBottom" },
  ],
  [
    {
      alignment: "distributeH",
      label: t("Distribute Horizontally"),
      icon: "distributeHorizontally",
    },
    { alignment: "distributeV", label: t("Distribute Vertically"), icon: "distributeVertically" },
  ],
];

/** The commands that centre each shape within its own screenshot. */
export const CENTER_AXES: readonly { readonly axis: CenterAxis; readonly label: string }[] = [
  { axis: "vertically", label: t("Vertically") },
  { axis: "horizontally", label: t("Horizontally") },
  { axis: "both", label: t("Screenshot Center") },
];
