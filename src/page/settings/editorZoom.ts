import { createStore } from "zustand/vanilla";
import { clamp } from "#domain/core/numbers.ts";
import { appSettings } from "./appSettings.ts";
import { ZoomLevel } from "./ZoomLevel.ts";

/** The zoom of the project screen, shared by every project during a run. */
export const editorZoom = createStore(() => ({
  level: appSettings.getState().defaultZoomLevel,
}));

export const EditorZoom = {
  zoomIn: (): void => moveBy(ZoomLevel.STEP),
  zoomOut: (): void => moveBy(-ZoomLevel.STEP),
  set: (level: number): void => editorZoom.setState({ level }),
  /** Back to the zoom that the user starts with. */
  reset: (): void => editorZoom.setState({ level: appSettings.getState().defaultZoomLevel }),
};

function moveBy(step: number): void {
  const { level } = editorZoom.getState();
  editorZoom.setState({ level: clamp(level + step, ZoomLevel.MIN, ZoomLevel.MAX) });
}
