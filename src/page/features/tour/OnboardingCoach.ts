import { shownKeys } from "#page/lib/commandKeys.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import type { IconName } from "#page/ui/Icon.tsx";

export type TourStep = "canvas" | "inspector" | "locale" | "export";

interface StepCopy {
  readonly title: string;
  readonly message: string;
  readonly icon: IconName;
}

/** The steps of the editor's tour, and when it begins by itself. */
export const OnboardingCoach = {
  steps: ["canvas", "inspector", "locale", "export"] as const satisfies readonly TourStep[],
  next: (step: TourStep): TourStep | undefined => neighbour(step, 1),
  previous: (step: TourStep): TourStep | undefined => neighbour(step, -1),

  /** What is stored from now on: whether the tour was ever scheduled, and whether it is due. */
  prepare: (completed: boolean, pending: boolean, force: boolean) =>
    force || !completed ? { completed: true, pending: true } : { completed, pending },
};

export const COPY: Readonly<Record<TourStep, StepCopy>> = {
  canvas: {
    title: t("Drop a screenshot here"),
    message: t(
      "Each canvas is one App Store screenshot. Drag images from Explorer onto it, drop several at once to fill the whole row, or double-click the device to browse.",
    ),
    icon: "image",
  },
  inspector: {
    title: t("Your selected row's editor"),
    message: t(
      "This sidebar always edits the currently selected row — set its screenshot size, background, and device frame, and add text, images, and shapes from the Shapes section.",
    ),
    icon: "inspector",
  },
  locale: {
    title: t("One project, every language"),
    message: t(
      "Add languages to translate every text layer at once. %@ cycles between them.",
      shownKeys("nextLanguage"),
    ),
    icon: "globe",
  },
  export: {
    title: t("Export everything at once"),
    message: t(
      "Render every row in every language as PNG or JPEG, organized into per-language folders — or upload them straight to App Store Connect from here.",
    ),
    icon: "upload",
  },
};

function neighbour(step: TourStep, by: number): TourStep | undefined {
  const { steps } = OnboardingCoach;
  return steps[steps.indexOf(step) + by];
}
