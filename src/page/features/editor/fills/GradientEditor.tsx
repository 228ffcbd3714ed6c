/*
 * Composes the editor of a gradient from its type, its stops, a grid of presets, and the controls
 * for centre and angle. Each part gets the current config and reports a whole new one through
 * `onChange`, so nothing is stored here. Picking a type or a preset counts as a single change,
 * while the parts that can be dragged pass on their own `continuous` flag.
 */
import type { ReactElement } from "react";
import { GradientConfig, type GradientType } from "#domain/document/fills/GradientConfig.ts";
import { GRADIENT_PRESETS } from "#domain/document/fills/gradientPresets.ts";
import { gradientCss } from "#page/lib/gradientCss.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Row } from "#page/ui/controls/layout.tsx";
import { Segmented, type SegmentedOption } from "#page/ui/controls/Segmented.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import { AngleControls } from "./AngleControls.tsx";
import { CenterControls } from "./CenterControls.tsx";
import styles from "./fills.module.css";
import type { GradientEditorProps } from "./GradientEditorProps.ts";
import { GradientStopEditor } from "./GradientStopEditor.tsx";
import { LABEL_WIDTH } from "./labelWidth.ts";

const TYPES: readonly SegmentedOption<GradientType>[] = [
  { value: "linear", label: t("Linear") },
  { value: "radial", label: t("Radial") },
  { value: "angular", label: t("Angular") },
];
/**
 * Worked out once at load instead of on each display. The buttons look up their background by
 * index, so this list has to keep the order of `GRADIENT_PRESETS`.
 */
const PRESET_BACKGROUNDS = GRADIENT_PRESETS.map(({ config }) => gradientCss(config));

export function GradientEditor({ config, onChange }: GradientEditorProps): ReactElement {
  // A new type replaces `gradientType` alone: the angle survives a switch from linear to radial
  // and back, though its controls are hidden meanwhile.
  const { gradientType, angle } = config;
  // A linear gradient shows the angle, a radial one the centre, and an angular one both.
  return (
    <>
      <Row wraps label={t("Type")} labelWidth={LABEL_WIDTH}>
        <Segmented
          label={t("Gradient")}
          value={gradientType}
          options={TYPES}
          onChange={(type) => onChange({ ...config, gradientType: type }, false)}
        />
      </Row>
      <GradientStopEditor config={config} onChange={onChange} />
      <div className={styles.presets}>
        {GRADIENT_PRESETS.map((preset, index) => (
          <Tip key={preset.label} label={t(preset.label)}>
            <button
              type="button"
              aria-label={t(preset.label)}
              className={styles.preset}
              style={{ background: PRESET_BACKGROUNDS[index] }}
              onClick={() => onChange(GradientConfig.withPreset(config, preset), false)}
            />
          </Tip>
        ))}
      </div>
      {gradientType !== "linear" && <CenterControls config={config} onChange={onChange} />}
      {gradientType !== "radial" && (
        <AngleControls
          angle={angle}
          onChange={(turned, continuous) => onChange({ ...config, angle: turned }, continuous)}
        />
      )}
    </>
  );
}
