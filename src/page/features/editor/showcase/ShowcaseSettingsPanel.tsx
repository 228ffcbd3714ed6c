/*
 * Shows the controls that decide on the showcase sheets and keeps no state of its own. A change to
 * the config leaves through onConfig as a function that copies the config it is given and replaces
 * part of it; the new config then comes back as a prop and moves the marks on the tiles. The
 * choice of rows and screenshots is passed on to ShownRows, while resetting and picking or
 * removing a background picture have callbacks of their own.
 */
import type { ReactElement, ReactNode } from "react";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { Fill } from "#domain/document/fills/Fill.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { ShowcaseAspectPreset } from "#domain/export/ShowcaseAspectPreset.ts";
import type { ShowcaseExportConfig } from "#domain/export/ShowcaseExportConfig.ts";
import { ShowcaseOutputSize } from "#domain/export/ShowcaseOutputSize.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Stack } from "#page/ui/controls/layout.tsx";
import { SIDEBAR } from "#page/ui/menus/Panel.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import { BackgroundEditor } from "../fills/BackgroundEditor.tsx";
import { PercentRow } from "./PercentRow.tsx";
import { PresetThumbnail } from "./PresetThumbnail.tsx";
import { SettingsSection } from "./SettingsSection.tsx";
import styles from "./ShowcaseSettingsPanel.module.css";
import { ShownRows, type ShownRowsProps } from "./ShownRows.tsx";
import type { ShowcaseConfigEdit } from "./useShowcaseSettings.ts";

/**
 * Includes the props of ShownRows, which lets the panel spread its whole props object into that
 * component.
 */
interface ShowcaseSettingsPanelProps extends ShownRowsProps {
  readonly config: ShowcaseExportConfig;
  /**
   * Takes a function instead of a finished config, so an edit builds on the config it is handed
   * and not on the one captured by this render.
   */
  readonly onConfig: (edit: ShowcaseConfigEdit) => void;
  /** Where the picked background picture is found; absent while there is none. */
  readonly backgroundAddress: string | undefined;
  /**
   * Undefined when the selection offers no row to take as a sample. The thumbnails of the formats
   * receive it either way.
   */
  readonly sampleRow: ScreenshotRow | undefined;
  /**
   * Finished text such as a width and height, not numbers; it is an empty string while there is no
   * sample row.
   */
  readonly predictedOutputDimensions: string;
  readonly onReset: () => void;
  /**
   * The picture travels as a file beside the config, so picking one does not go through onConfig.
   */
  readonly onPickBackground: (file: File) => void;
  readonly onRemoveBackground: () => void;
}

/** Everything that decides on the showcase sheets, in sections that scroll together. */
export function ShowcaseSettingsPanel(props: ShowcaseSettingsPanelProps): ReactElement {
  const { config, onConfig, backgroundAddress, sampleRow } = props;
  // The config holds only a ratio, so the chosen preset has to be found from it. The tiles compare
  // with ===, so one is marked only if the match is the very object in ALL; a ratio without a
  // match leaves all of them unmarked.
  const chosenFormat = ShowcaseAspectPreset.matching(config.aspectRatio);
  // Found from the stored maximum dimension in the same way, and compared by identity as well.
  const chosenSize = ShowcaseOutputSize.matching(config.maxOutputDimension);
  // Changing the background style replaces backgroundStyle alone. The colour, gradient and image
  // settings stay in the config, so going from gradient to image and back finds the gradient as it
  // was. The percent rows each have their own range: 0 to 10 for the corner radius, 0 to 12 for
  // the gap and 2 to 24 for the padding, which therefore cannot be set to zero here.
  return (
    <section aria-label={t("Showcase")} className={styles.panel} {...SIDEBAR}>
      <header className={styles.header}>
        <h2 className={styles.title}>{t("Showcase")}</h2>
        <IconButton label={t("Reset to defaults")} icon="reset" onClick={props.onReset} />
      </header>
      <div className={styles.sections}>
        <ShownRows {...props} />
        <SettingsSection title={t("Format")}>
          <div className={styles.formats}>
            {ShowcaseAspectPreset.ALL.map((format) => (
              <Tile
                key={format.id}
                tip={format.hint}
                isSelected={format === chosenFormat}
                onClick={() => onConfig((edited) => ({ ...edited, aspectRatio: format.ratio }))}
              >
                <PresetThumbnail
                  aspect={format.ratio}
                  isSelected={format === chosenFormat}
                  {...{ sampleRow, config }}
                />
                <span>{t(format.label)}</span>
                <span className={styles.figures}>{format.shortRatio}</span>
              </Tile>
            ))}
          </div>
        </SettingsSection>
        <SettingsSection
          title={t("Output Size")}
          end={<span dir="ltr">{props.predictedOutputDimensions}</span>}
        >
          <div className={styles.sizes}>
            {ShowcaseOutputSize.ALL.map((size) => (
              <Tile
                key={size.id}
                isSelected={size === chosenSize}
                onClick={() =>
                  onConfig((edited) => ({ ...edited, maxOutputDimension: size.maxDimension }))
                }
              >
                <span>{t(size.label)}</span>
                <span dir="auto" className={styles.figures}>
                  {t(size.caption)}
                </span>
              </Tile>
            ))}
          </div>
        </SettingsSection>
        <SettingsSection
          title={t("Background")}
          end={<BackgroundSummary config={config} hasPicture={backgroundAddress !== undefined} />}
        >
          <Stack>
            <BackgroundEditor
              acceptsSvg
              fill={Fill.ofBackground(config)}
              fileUrl={() => backgroundAddress ?? ""}
              onStyle={(backgroundStyle) => onConfig((edited) => ({ ...edited, backgroundStyle }))}
              onChange={(fill) => onConfig((edited) => Fill.ontoBackground(edited, fill))}
              onPickImage={props.onPickBackground}
              onRemoveImage={props.onRemoveBackground}
            />
          </Stack>
        </SettingsSection>
        <SettingsSection title={t("Layout")}>
          <PercentRow
            label={t("Corner Radius")}
            value={config.cornerRadiusPercent}
            min={0}
            max={10}
            onChange={(cornerRadiusPercent) =>
              onConfig((edited) => ({ ...edited, cornerRadiusPercent }))
            }
          />
          <PercentRow
            label={t("Gap")}
            value={config.spacingPercent}
            min={0}
            max={12}
            onChange={(spacingPercent) => onConfig((edited) => ({ ...edited, spacingPercent }))}
          />
          <PercentRow
            label={t("Padding")}
            value={config.paddingPercent}
            min={2}
            max={24}
            onChange={(paddingPercent) => onConfig((edited) => ({ ...edited, paddingPercent }))}
          />
        </SettingsSection>
      </div>
    </section>
  );
}

interface TileProps {
  readonly isSelected: boolean;
  /**
   * Given for formats, which have a hint, and left out for output sizes.
   */
  readonly tip?: string;
  readonly onClick: () => void;
  readonly children: ReactNode;
}

/** One of several choices, as a large button. */
function Tile({ isSelected, tip, onClick, children }: TileProps): ReactElement {
  // The chosen state is told to assistive technology through aria-pressed, so it does not depend
  // on the look of the tile alone.
  return (
    <Tip label={tip}>
      <button type="button" aria-pressed={isSelected} className={styles.tile} onClick={onClick}>
        {children}
      </button>
    </Tip>
  );
}

interface BackgroundSummaryProps {
  readonly config: ShowcaseExportConfig;
  /**
   * Derived from whether the picture has an address, because the config by itself does not tell
   * whether one has been picked.
   */
  readonly hasPicture: boolean;
}

/** What lies behind the screenshots, in a word of English. */
function BackgroundSummary({ config, hasPicture }: BackgroundSummaryProps): ReactElement {
  const { backgroundStyle, backgroundColor, gradientConfig, backgroundImageConfig } = config;
  // Each gradient type needs its word in this table: "radial" gives "Radial", and a type without
  // an entry would show nothing.
  if (backgroundStyle === "gradient") {
    return (
      <>{{ linear: "Linear", radial: "Radial", angular: "Angular" }[gradientConfig.gradientType]}</>
    );
  }
  // The order matters when both are there: a picked picture is named before SVG content. With
  // hasPicture true the word is "Image" whatever svgContent holds; without a picture it is "SVG"
  // if there is content, else "None".
  if (backgroundStyle === "image") {
    return <>{hasPicture ? "Image" : backgroundImageConfig.svgContent ? "SVG" : "None"}</>;
  }
  // Any style other than gradient and image ends here, shown with a swatch of the background
  // colour.
  return (
    <>
      Solid
      <span className={styles.swatch} style={{ background: CodableColor.css(backgroundColor) }} />
    </>
  );
}
