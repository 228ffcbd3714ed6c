import type { ReactElement } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Segmented, type SegmentedOption } from "#page/ui/controls/Segmented.tsx";

const orientations = (): readonly SegmentedOption<"portrait" | "landscape">[] => [
  { value: "portrait", label: t("Portrait"), icon: "portrait" },
  { value: "landscape", label: t("Landscape"), icon: "landscape" },
];

interface OrientationPickerProps {
  readonly landscape: boolean;
  readonly onChange: (landscape: boolean) => void;
}

export function OrientationPicker({ landscape, onChange }: OrientationPickerProps): ReactElement {
  return (
    <Segmented
      label={t("Orientation")}
      value={landscape ? "landscape" : "portrait"}
      options={orientations()}
      onChange={(orientation) => onChange(orientation === "landscape")}
    />
  );
}
