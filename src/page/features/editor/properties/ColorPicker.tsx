import { type CSSProperties, type ReactElement, useState } from "react";
import { clamp } from "#domain/core/numbers.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { Hsv } from "#domain/document/fills/Hsv.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { pointerDrag } from "#page/lib/pointerDrag.ts";
import { RangeInput } from "#page/ui/controls/RangeInput.tsx";
import styles from "./colors.module.css";
import { HexField } from "./HexField.tsx";
import { Swatches } from "./Swatches.tsx";

interface ColorPickerProps {
  readonly color: CodableColor;
  readonly supportsOpacity: boolean;
  readonly onChange: (color: CodableColor) => void;
}

const HUES: CSSProperties = {
  background: "linear-gradient(to right, #f00, #ff0, #0f0, #0ff, #00f, #f0f, #f00)",
};
const CHECKER = "repeating-conic-gradient(#c8c8c8 0 25%, #fff 0 50%) 0 0 / 8px 8px";

/**
 * The picker keeps hue, saturation and value of its own, because black and grey have no hue to read
 * back. It follows its owner only when the owner shows another colour than the one last reported.
 */
export function ColorPicker({
  supportsOpacity,
  onChange,
  ...props
}: ColorPickerProps): ReactElement {
  const color = supportsOpacity ? props.color : { ...props.color, opacity: 1 };
  const [held, setHeld] = useState(() => ({
    hsv: Hsv.of(color),
    key: CodableColor.hexKey(color),
  }));
  let { hsv } = held;
  const key = CodableColor.hexKey(color);
  if (key !== held.key) {
    hsv = Hsv.of(color);
    setHeld({ hsv, key });
  }

  const report = (next: Hsv, opacity = color.opacity) => {
    const picked = Hsv.color(next, opacity);
    setHeld({ hsv: next, key: CodableColor.hexKey(picked) });
    onChange(picked);
  };
  const pick = (picked: CodableColor) => {
    const taken = supportsOpacity ? picked : { ...picked, opacity: 1 };
    setHeld({ hsv: Hsv.of(taken), key: CodableColor.hexKey(taken) });
    onChange(taken);
  };
  const opaque = CodableColor.css(Hsv.color(hsv, 1));

  return (
    <div className={styles.picker}>
      <SaturationSquare hsv={hsv} fill={opaque} onChange={report} />
      <RangeInput
        label={t("Hue")}
        value={hsv.hue}
        valueText={`${Math.round(hsv.hue)}°`}
        min={0}
        max={359}
        trackStyle={HUES}
        onChange={(hue) => report({ ...hsv, hue })}
      />
      {supportsOpacity && (
        <RangeInput
          label={t("Opacity")}
          value={color.opacity}
          valueText={`${Math.round(color.opacity * 100)}%`}
          min={0}
          max={1}
          trackStyle={{
            background: `linear-gradient(to right, transparent, ${opaque}), ${CHECKER}`,
          }}
          onChange={(opacity) => report(hsv, opacity)}
        />
      )}
      <HexField color={color} supportsOpacity={supportsOpacity} onPick={pick} />
      <Swatches color={color} onPick={pick} />
    </div>
  );
}

interface SaturationSquareProps {
  readonly hsv: Hsv;
  readonly fill: string;
  readonly onChange: (hsv: Hsv) => void;
}

function SaturationSquare({ hsv, fill, onChange }: SaturationSquareProps): ReactElement {
  const percent = (share: number) => `${Math.round(share * 100)}%`;
  const drag = pointerDrag((x, y) =>
    onChange({ ...hsv, saturation: clamp(x, 0, 1), value: clamp(1 - y, 0, 1) }),
  );
  return (
    <div
      {...drag}
      role="slider"
      aria-label={t("Saturation and brightness")}
      aria-valuenow={Math.round(hsv.saturation * 100)}
      // English in every interface language.
      aria-valuetext={`${percent(hsv.saturation)} saturation, ${percent(hsv.value)} brightness`}
      className={styles.square}
      style={{
        background: `linear-gradient(transparent, #000), linear-gradient(to right, #fff, hsl(${hsv.hue} 100% 50%))`,
      }}
    >
      <span
        className={styles.marker}
        style={{
          left: `${hsv.saturation * 100}%`,
          bottom: `${hsv.value * 100}%`,
          background: fill,
        }}
      />
    </div>
  );
}
