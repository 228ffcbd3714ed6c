/*
 * Shows the picture of a fill with its settings: fill mode, opacity and, for tiles, scale, spacing
 * and offset. Files that are picked, dropped or pasted all end in `onPickImage`, and the picture
 * appears once the owner passes back a config that leads to a preview address. That address steers
 * the display: without one the settings are disabled, and without one that loads a button for
 * choosing replaces the preview. Settings are reported as a whole config, with sliders marked as
 * continuous.
 */
import { type ReactElement, useState } from "react";
import { roundedHalfAway } from "#domain/core/numbers.ts";
import type {
  BackgroundImageConfig,
  ImageFillMode,
} from "#domain/document/fills/BackgroundImageConfig.ts";
import { fileDropHandlers } from "#page/lib/fileDropHandlers.ts";
import { useFilePicker } from "#page/lib/filePickers.tsx";
import { IMAGE_FILE_TYPES, imagePreviewUrl } from "#page/lib/imageFiles.ts";
import { inSense, t } from "#page/lib/interfaceLanguage.ts";
import { classes } from "#page/ui/classes.ts";
import { Row, TextButton } from "#page/ui/controls/layout.tsx";
import { Segmented, type SegmentedOption } from "#page/ui/controls/Segmented.tsx";
import { SliderRow } from "#page/ui/controls/Slider.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { takePastedFiles } from "#page/ui/pastedFiles.ts";
import { useEditor } from "../EditorContext.ts";
import { SVG_FILE_TYPES } from "../svg/svgFiles.ts";
import { AxisSliders } from "./AxisSliders.tsx";
import styles from "./fills.module.css";
import { LABEL_WIDTH } from "./labelWidth.ts";
import { type LocaleImage, LocaleImageCaption } from "./LocaleImageCaption.tsx";

export interface ImageEditorProps {
  readonly config: BackgroundImageConfig;
  readonly onChange: (config: BackgroundImageConfig, continuous: boolean) => void;
  /** Gets any file that is picked or dropped; what it becomes, or why not, is the owner's matter. */
  readonly onPickImage: (file: File) => void;
  readonly onRemoveImage: () => void;
  /** Whether the file dialog offers SVG files as well. */
  readonly acceptsSvg?: boolean;
  /** Present while a language other than the base is viewed, where it can have its own picture. */
  readonly localeImage?: LocaleImage | undefined;
  /** Where the fill's files are found; without it, in the open project. */
  readonly fileUrl?: (fileName: string) => string;
}

const FILL_MODES: readonly SegmentedOption<ImageFillMode>[] = [
  { value: "fill", label: inSense("Fill", "the whole area") },
  { value: "fit", label: t("Fit") },
  { value: "stretch", label: t("Stretch") },
  { value: "tile", label: t("Tile") },
];
/**
 * Factors of the picture's size, shown with one decimal, from 0.1x to 3.0x.
 */
const TILE_SCALE_RANGE = { min: 0.1, max: 3 };

/** The picture of a fill, and how it lies in the filled area. */
export function ImageEditor(props: ImageEditorProps): ReactElement {
  const { config, onChange, onPickImage, onRemoveImage, acceptsSvg = false, localeImage } = props;
  const { resourceUrl } = useEditor();
  const [isOver, setIsOver] = useState(false);
  // Holds the address that failed instead of a flag, so that a picture at another address is tried
  // without any reset.
  const [failedUrl, setFailedUrl] = useState<string>();
  // Both the Replace button and the large button open this one dialog, so its input is drawn
  // outside the two branches below.
  const picker = useFilePicker(
    acceptsSvg ? t("Choose background image") : t("Choose fill image"),
    onPickImage,
    acceptsSvg ? `${IMAGE_FILE_TYPES},${SVG_FILE_TYPES}` : IMAGE_FILE_TYPES,
  );
  const drops = fileDropHandlers(
    () => setIsOver(true),
    () => setIsOver(false),
    ({ dataTransfer }) => {
      // Only the first of several files is used. A drop without files, such as dragged text, has
      // no effect.
      const [file] = dataTransfer.files;
      if (file) onPickImage(file);
    },
  );
  /** The panel takes pastes, or where there is none the section. */
  const takePastes = (zone: HTMLElement | null) => {
    // Looks upwards from the zone for the nearest panel and falls back to the direct parent. A
    // null zone yields neither, and then nothing is attached.
    const panel = zone?.closest<HTMLElement>("[data-panel]") ?? zone?.parentElement;
    // This is also the result of the ref callback; React calls a function returned from there when
    // the element is detached.
    return panel ? takePastedFiles(panel, onPickImage) : undefined;
  };
  // The owner's `fileUrl` goes before the project's lookup. The language code is undefined unless
  // a language other than the base is viewed.
  const previewUrl = imagePreviewUrl(config, props.fileUrl ?? resourceUrl, localeImage?.localeCode);
  // Asks only whether there is an address, not whether it loads. A picture that fails to load thus
  // gives way to the choosing button but keeps its settings editable.
  const disabled = previewUrl === undefined;

  // Remove is left out while the viewed language has its own picture; for that case `localeImage`
  // carries `onReset`. The opacity is a share shown in whole percent, so 0.256 reads as 26%.
  return (
    <>
      {previewUrl !== undefined && previewUrl !== failedUrl ? (
        <div ref={takePastes} {...drops} className={styles.picture}>
          <img
            src={previewUrl}
            alt={t("Fill image")}
            draggable={false}
            className={classes(styles.preview, isOver && styles.over)}
            onError={() => setFailedUrl(previewUrl)}
          />
          <div className={styles.pictureButtons}>
            <TextButton onClick={picker.open}>{t("Replace")}</TextButton>
            {!localeImage?.isOverridden && (
              <TextButton onClick={onRemoveImage}>{t("Remove")}</TextButton>
            )}
          </div>
          {localeImage && <LocaleImageCaption localeImage={localeImage} />}
        </div>
      ) : (
        <button
          ref={takePastes}
          {...drops}
          type="button"
          className={classes(styles.choose, isOver && styles.over)}
          onClick={picker.open}
        >
          <Icon name="image" />
          {isOver ? t("Drop Image") : t("Choose or Drop Image")}
        </button>
      )}
      {picker.input}
      {disabled && (
        <p className={styles.hint}>{t("Drop or paste an image to configure fill and opacity.")}</p>
      )}
      <Row wraps label={t("Fill")} labelWidth={LABEL_WIDTH}>
        <Segmented
          label={t("Image fill modes")}
          value={config.fillMode}
          options={FILL_MODES}
          disabled={disabled}
          onChange={(fillMode) => onChange({ ...config, fillMode }, false)}
        />
      </Row>
      <SliderRow
        label={t("Opacity")}
        value={config.opacity}
        min={0}
        max={1}
        format={(opacity) => `${roundedHalfAway(opacity * 100)}%`}
        disabled={disabled}
        onChange={(opacity) => onChange({ ...config, opacity }, true)}
      />
      {config.fillMode === "tile" && <TileSliders {...{ config, disabled, onChange }} />}
    </>
  );
}

/**
 * Borrows the two props from the picture editor, so that the sliders receive and report the same
 * whole config.
 */
interface TileSlidersProps extends Pick<ImageEditorProps, "config" | "onChange"> {
  readonly disabled: boolean;
}

/**
 * Each pair of sliders writes its two fields together and leaves the rest of the config alone.
 * Scale has its own range and format, so 1.5 reads as "1.5x"; spacing and offset use the defaults,
 * shares from 0 to 1 in percent. Offset alone fixes the direction to left to right, while the
 * other two leave it to `RangeInput`.
 */
function TileSliders({ config, disabled, onChange }: TileSlidersProps): ReactElement {
  return (
    <>
      <AxisSliders
        label={t("Scale")}
        x={config.tileScaleX}
        y={config.tileScaleY}
        range={TILE_SCALE_RANGE}
        format={(scale) => `${scale.toFixed(1)}x`}
        disabled={disabled}
        onChange={(tileScaleX, tileScaleY) => onChange({ ...config, tileScaleX, tileScaleY }, true)}
      />
      <AxisSliders
        label={t("Spacing")}
        x={config.tileSpacingX}
        y={config.tileSpacingY}
        disabled={disabled}
        onChange={(tileSpacingX, tileSpacingY) =>
          onChange({ ...config, tileSpacingX, tileSpacingY }, true)
        }
      />
      <AxisSliders
        dir="ltr"
        label={t("Offset")}
        x={config.tileOffsetX}
        y={config.tileOffsetY}
        disabled={disabled}
        onChange={(tileOffsetX, tileOffsetY) =>
          onChange({ ...config, tileOffsetX, tileOffsetY }, true)
        }
      />
    </>
  );
}
