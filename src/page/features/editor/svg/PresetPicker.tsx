/*
 * Shows the presets as buttons with their artwork drawn small in the given tint. The picker keeps
 * no choice of its own: its owner says which preset is chosen and gets the picked one back through
 * onPick. Each thumbnail decodes its picture through presetImage and is memoised, so it is drawn
 * again when its own props change and not merely because the picker is, provided that the owner
 * passes the same tint and onPick.
 */
import { memo, type ReactElement } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { useAsync } from "#page/lib/useAsync.ts";
import { Tip } from "#page/ui/Tip.tsx";
import { presetImage } from "./presetImage.ts";
import { SvgArt, type SvgTint } from "./SvgArt.tsx";
import styles from "./svg.module.css";
import { SVG_PRESETS, type SvgPreset } from "./svgPresets.ts";

interface PresetPickerProps {
  readonly chosenId: string | undefined;
  readonly tint: SvgTint;
  readonly onPick: (preset: SvgPreset) => void;
}

const THUMBNAIL = { width: 36, height: 36 };

export function PresetPicker({ chosenId, tint, onPick }: PresetPickerProps): ReactElement {
  return (
    <div className={styles.library}>
      <span className={styles.caption}>{t("Presets")}</span>
      <div className={styles.presets}>
        {SVG_PRESETS.map((preset) => (
          <PresetThumbnail
            key={preset.id}
            preset={preset}
            isChosen={preset.id === chosenId}
            tint={tint}
            onPick={onPick}
          />
        ))}
      </div>
    </div>
  );
}

interface PresetThumbnailProps extends Pick<PresetPickerProps, "tint" | "onPick"> {
  readonly preset: SvgPreset;
  readonly isChosen: boolean;
}

/** Typing in the dialog leaves it alone. */
const PresetThumbnail = memo(function PresetThumbnail(props: PresetThumbnailProps): ReactElement {
  const { preset, isChosen, tint, onPick } = props;
  // The promise is shared per preset id, so opening the picker again decodes nothing anew. Until
  // it is fulfilled, and for good if the artwork can't be decoded, the button stays empty but can
  // still be pressed.
  const decoding = useAsync(() => presetImage(preset), [preset]);
  const image = decoding.state === "loaded" ? decoding.value : undefined;
  return (
    <Tip label={preset.id}>
      <button
        type="button"
        aria-label={preset.id}
        aria-pressed={isChosen}
        className={styles.preset}
        onClick={() => onPick(preset)}
      >
        {image && <SvgArt image={image} tint={tint} box={THUMBNAIL} />}
      </button>
    </Tip>
  );
});
