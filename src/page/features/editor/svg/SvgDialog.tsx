/*
 * Lets the user paste, import or pick SVG markup, previews it and hands over a cleaned version.
 * Whatever the source, the markup goes through change into one state, from which useMarkupCheck
 * derives a preview or a problem. Confirming is possible once there is a preview; it cleans the
 * markup, makes sure that the result still draws, and then calls onConfirm before onClose. The
 * colour is a separate choice, handed over only while the override is on.
 */
import { type ReactElement, useCallback, useEffect, useRef, useState } from "react";
import type { Size } from "#domain/core/geometry.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { SvgContent } from "#domain/document/shapes/SvgContent.ts";
import { useFilePicker } from "#page/lib/filePickers.tsx";
import { t } from "#page/lib/interfaceLanguage.ts";
import { useDarkAppearance } from "#page/lib/useDarkAppearance.ts";
import { Button } from "#page/ui/Button.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { Modal } from "#page/ui/Modal.tsx";
import { renderableSvg } from "#render/resources/loadSvg.ts";
import { ColorWell } from "../properties/ColorWell.tsx";
import { PresetPicker } from "./PresetPicker.tsx";
import styles from "./svg.module.css";
import { SvgArt } from "./SvgArt.tsx";
import { SVG_FILE_TYPES } from "./svgFiles.ts";
import { SVG_PRESETS, type SvgPreset } from "./svgPresets.ts";
import { useMarkupCheck } from "./useMarkupCheck.ts";

interface SvgDialogProps {
  /** The shape that gets the artwork; without it the artwork is a new one. */
  readonly replacing?: CanvasShapeModel;
  /** Gets cleaned markup, and the colour for all of it unless it keeps its own. */
  readonly onConfirm: (markup: string, naturalSize: Size, color: CodableColor | undefined) => void;
  readonly onClose: () => void;
}

const PREVIEW_BOX = { width: 432, height: 100 };

/** Artwork from the presets, from the clipboard or from a file. */
export function SvgDialog({ replacing, onConfirm, onClose }: SvgDialogProps): ReactElement {
  const isReplacing = replacing !== undefined;
  const [markup, setMarkup] = useState("");
  // The replaced shape gives only the first values. Later changes of that prop don't reach an open
  // dialog.
  const [usesColor, setUsesColor] = useState(replacing?.svgUseColor === true);
  const [color, setColor] = useState(replacing?.colorData ?? CodableColor.white);
  const [failure, setFailure] = useState<string>();
  // While new text is being decoded there is neither a preview nor a problem, so the Add button is
  // disabled without a message.
  const { text, preview, problem } = useMarkupCheck(markup);
  const isDark = useDarkAppearance();
  // Both are refs because confirm goes on after an await: state would still have the value from
  // the render in which the click happened.
  const isConfirming = useRef(false);
  const isClosed = useRef(false);
  useEffect(() => {
    // React's strict mode runs an effect, cleans it up and runs it again. Without this line the
    // dialog would count as closed from then on, and confirming would do nothing.
    isClosed.current = false;
    return () => {
      isClosed.current = true;
    };
  }, []);

  // A failure belongs to the text that was confirmed, so any new text clears it.
  const change = useCallback((next: string) => {
    setMarkup(next);
    setFailure(undefined);
  }, []);
  // The same from one keystroke to the next, so that typing draws no preset again.
  const pick = useCallback(
    ({ content }: SvgPreset) => {
      change(content);
      // A shape that is being replaced keeps the colour and the switch as they stand; only new
      // artwork gets a colour that suits the appearance.
      if (isReplacing) return;
      setColor(isDark ? CodableColor.white : CodableColor.black);
      setUsesColor(true);
    },
    [change, isReplacing, isDark],
  );
  const picker = useFilePicker(
    t("Import SVG file"),
    // A file that can't be read changes nothing.
    (file) => void file.text().then(change, () => undefined),
    SVG_FILE_TYPES,
  );

  const confirm = async () => {
    if (isConfirming.current) return;
    isConfirming.current = true;
    const cleaned = SvgContent.sanitize(markup);
    // If cleaning has changed nothing, the preview already proves that the text draws, and its
    // size can be used without an await. Otherwise the cleaned text is other markup and has to be
    // rendered before it is accepted.
    const artwork =
      preview && cleaned === text
        ? { markup: cleaned, size: SvgContent.naturalSize(cleaned, preview) }
        : await renderableSvg(markup);
    // The user may have dismissed the dialog during the await, and then nothing may be placed any
    // more.
    if (isClosed.current) return;
    if (!artwork) {
      // Only a failure allows another attempt. After a success the flag stays set, so that a
      // further click can't add the artwork twice.
      isConfirming.current = false;
      setFailure("Invalid SVG content");
      return;
    }
    onConfirm(artwork.markup, artwork.size, usesColor ? color : undefined);
    onClose();
  };

  const title = isReplacing ? t("Replace SVG") : t("Add SVG");
  // Both are English in every interface language.
  const message = problem ?? failure;
  // Without the override the thumbnails take the colour of the text, but the preview shows the
  // artwork's own colours. A preset counts as chosen while the markup equals its content, so one
  // typed character unmarks it.
  return (
    <Modal label={title} className={styles.dialog} onDismiss={onClose}>
      <h2 className={styles.title}>{title}</h2>
      <PresetPicker
        chosenId={SVG_PRESETS.find(({ content }) => content === markup)?.id}
        tint={usesColor ? color : "text"}
        onPick={pick}
      />
      <textarea
        autoFocus
        dir="ltr"
        aria-label={t("SVG markup")}
        placeholder={t("Paste your SVG here…")}
        spellCheck={false}
        className={styles.markup}
        value={markup}
        onChange={(event) => change(event.target.value)}
      />
      {preview && (
        <div className={styles.preview}>
          <SvgArt image={preview} tint={usesColor ? color : undefined} box={PREVIEW_BOX} />
        </div>
      )}
      {message !== undefined && (
        <p role="alert" className={styles.message}>
          {message}
        </p>
      )}
      <div className={styles.override}>
        <Switch label={t("Override color")} checked={usesColor} onChange={setUsesColor} />
        <ColorWell
          label={t("Override color")}
          color={color}
          disabled={!usesColor}
          onChange={setColor}
        />
      </div>
      <div className={styles.buttons}>
        <Button onClick={picker.open}>{t("Import File…")}</Button>
        {picker.input}
        <span className={styles.space} />
        <Button onClick={onClose}>{t("Cancel")}</Button>
        <Button look="primary" disabled={!preview} onClick={() => void confirm()}>
          {isReplacing ? t("Replace") : t("Add")}
        </Button>
      </div>
    </Modal>
  );
}
