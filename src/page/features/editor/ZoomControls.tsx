/*
 * Draws the zoom controls: a button on either side of a menu whose trigger shows the current
 * level. The level lives in the shared editorZoom store, not in the component. A press calls
 * EditorZoom, and the level the store then holds comes back through the subscription to redraw the
 * label, the checked preset and the buttons.
 */
import type { ReactElement } from "react";
import { useStore } from "zustand";
import { EditorZoom, editorZoom } from "#page/settings/editorZoom.ts";
import { ZoomLevel } from "#page/settings/ZoomLevel.ts";
import { withKeys } from "#page/lib/commandKeys.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Menu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, RadioMenuItem, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import styles from "./toolbar.module.css";

export function ZoomControls(): ReactElement {
  // Selecting the level alone spares a redraw when something else in the store changes.
  const level = useStore(editorZoom, (zoom) => zoom.level);
  // Presets are matched to the level as strings: a level between two presets equals none of their
  // values, so it has no checked item to show.
  return (
    <div role="group" aria-label={t("Zoom")} className={styles.group}>
      <IconButton
        label={t("Zoom out")}
        title={withKeys(t("Zoom out"), "zoomOut")}
        icon="zoomOut"
        disabled={level <= ZoomLevel.MIN}
        onClick={EditorZoom.zoomOut}
      />
      <Menu
        label={t("Zoom")}
        width={110}
        trigger={
          <Tip label={t("Zoom options")}>
            <Button look="ghost" className={styles.zoomLevel}>
              {ZoomLevel.label(level)}
            </Button>
          </Tip>
        }
      >
        <MenuSection checked={String(level)}>
          {ZoomLevel.PRESETS.map((preset) => (
            <RadioMenuItem
              key={preset}
              value={String(preset)}
              onClick={() => EditorZoom.set(preset)}
            >
              {ZoomLevel.label(preset)}
            </RadioMenuItem>
          ))}
        </MenuSection>
        <MenuSection>
          <TextMenuItem onClick={EditorZoom.reset}>{t("Actual Size")}</TextMenuItem>
        </MenuSection>
      </Menu>
      <IconButton
        label={t("Zoom in")}
        title={withKeys(t("Zoom in"), "zoomIn")}
        icon="zoomIn"
        disabled={level >= ZoomLevel.MAX}
        onClick={EditorZoom.zoomIn}
      />
    </div>
  );
}
