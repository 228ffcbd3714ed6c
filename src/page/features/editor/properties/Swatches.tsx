/*
 * Draws two grids of colour swatches: the project's saved palette, and the document's colours that
 * the palette lacks. The palette comes from a live store subscription, while the document's
 * colours are gathered once when the component mounts. Clicking a swatch hands its colour to
 * `onPick`; the small button beside it runs the grid's action, which removes from or adds to the
 * palette. Such a change comes back through the subscription and redraws both grids.
 */
import { type ReactElement, useState } from "react";
import { useStore } from "zustand";
import { ColorPalette } from "#domain/document/ColorPalette.ts";
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { endPress } from "#page/lib/presses.ts";
import { classes } from "#page/ui/classes.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import { useEditor } from "../EditorContext.ts";
import styles from "./colors.module.css";

interface SwatchesProps {
  readonly color: CodableColor;
  readonly onPick: (color: CodableColor) => void;
}

/** The colours saved to the project, and those that the document already uses. */
export function Swatches({ color, onPick }: SwatchesProps): ReactElement {
  const { store } = useEditor();
  const palette = useStore(store, (state) => state.document.palette);
  // The two actions are read once per render without subscribing, since they are called and not
  // displayed. Only `palette` needs to trigger a redraw.
  const { addPaletteColor, removePaletteColor } = store.getState();
  // Listed once, so that the swatches keep their places while the document changes under a drag.
  const [used] = useState(() => ColorPalette.documentColors(store.getState().document));
  // Filtered again at each render, against the live palette. With A and B in use and B saved, only
  // A is listed here; once B leaves the palette it shows up again, in its old place. Colours first
  // used after mounting stay out until the component mounts anew.
  const unsaved = used.filter(
    (entry) => !palette.some((saved) => ColorPalette.sameColor(saved, entry)),
  );

  return (
    <div className={styles.swatches}>
      <div className={styles.heading}>
        {t("Project Colors")}
        <IconButton
          label={t("Add Current Color")}
          title={t("Save the current color to this project")}
          icon="plus"
          iconSize={12}
          className={styles.add}
          onClick={() => addPaletteColor(color)}
        />
      </div>
      {palette.length === 0 ? (
        <p className={styles.muted}>
          {t("Save colors here to reuse them anywhere in this project.")}
        </p>
      ) : (
        <SwatchGrid
          colors={palette}
          onPick={onPick}
          action={{
            label: t("Remove from Project Colors"),
            glyph: "\u00d7",
            run: removePaletteColor,
          }}
        />
      )}
      {unsaved.length > 0 && (
        <>
          <div className={styles.heading}>{t("Document Colors")}</div>
          <SwatchGrid
            colors={unsaved}
            onPick={onPick}
            action={{ label: t("Save to Project Colors"), glyph: "+", run: addPaletteColor }}
          />
        </>
      )}
    </div>
  );
}

interface SwatchGridProps {
  readonly colors: readonly CodableColor[];
  readonly onPick: (color: CodableColor) => void;
  /**
   * The second button of a cell. `label` is its tooltip and, followed by the colour's key, its
   * accessible name, so that buttons for different colours can be told apart.
   */
  readonly action: {
    readonly label: string;
    readonly glyph: string;
    readonly run: (color: CodableColor) => void;
  };
}

function SwatchGrid({ colors, onPick, action }: SwatchGridProps): ReactElement {
  // Wraps the action alone; picking a colour goes straight to `onPick`. The press is ended before
  // the action runs, because the action can shift the cells and put a different colour under a
  // pointer that hasn't moved.
  const run = (color: CodableColor) => {
    // The next colour comes under the pointer: a double-click leaves it.
    endPress();
    action.run(color);
  };
  return (
    <div className={styles.grid}>
      {colors.map((color) => {
        // One string serves as React key, tooltip and accessible name. Two entries with the same
        // key in one grid would clash as React siblings, so the lists passed in must hold distinct
        // colours by this measure.
        const key = CodableColor.hexKey(color);
        return (
          <div key={key} className={styles.cell}>
            <Tip label={key}>
              <button
                type="button"
                aria-label={key}
                className={classes(styles.swatch, styles.checker)}
                onClick={() => onPick(color)}
              >
                <span className={styles.fill} style={{ background: CodableColor.css(color) }} />
              </button>
            </Tip>
            <Tip label={action.label}>
              <button
                type="button"
                aria-label={`${action.label} ${key}`}
                className={styles.action}
                onClick={() => run(color)}
              >
                {action.glyph}
              </button>
            </Tip>
          </div>
        );
      })}
    </div>
  );
}
