/** The views around a row's canvas, which the project screen brings. */
import type { ComponentType } from "react";
import type { Point, Size } from "#domain/core/geometry.ts";
import type {
  CanvasShapeModel,
  CodableColor,
  LocaleState,
  ScreenshotRow,
  ScreenshotTemplate,
} from "#domain/document/records.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import type { EditorStore } from "../store/EditorStore.ts";

/** The same record for every row and render, or the rows would draw anew. */
export interface RowParts {
  readonly Header: ComponentType<RowHeaderProps>;
  readonly TemplateBar: ComponentType<TemplateBarProps>;
  /** Without it, artwork can't be replaced. */
  readonly SvgDialog?: ComponentType<SvgDialogProps>;
  /** Without it, the canvas takes no folders. */
  readonly FolderImport?: ComponentType<FolderImportProps>;
}

/** Where the row's menu was asked for. */
export interface RowMenuRequest {
  /** In the window. */
  readonly at: Point;
  /** In row units; absent outside the canvas. */
  readonly place?: Point;
}

export interface RowHeaderProps {
  readonly store: EditorStore;
  readonly loader: ResourceLoader;
  /** As the viewed language shows it. */
  readonly row: ScreenshotRow;
  readonly localeState: LocaleState;
  /** The shapes that the viewed language overrides. */
  readonly overriddenIds: readonly string[];
  readonly isSelected: boolean;
  readonly isFirst: boolean;
  readonly isLast: boolean;
  readonly isPreviewing: boolean;
  /** While present, the row's menu is open there. */
  readonly menuRequest: RowMenuRequest | undefined;
  readonly onMenuClose: () => void;
}

export interface TemplateBarProps {
  readonly store: EditorStore;
  readonly loader: ResourceLoader;
  readonly rowId: string;
  readonly template: ScreenshotTemplate;
  readonly localeCode: string;
  readonly index: number;
  readonly count: number;
  /** In screen pixels. */
  readonly width: number;
  /** Whether its buttons can be seen, or almost. */
  readonly isNear: boolean;
}

export interface SvgDialogProps {
  readonly replacing: CanvasShapeModel;
  readonly onConfirm: (markup: string, naturalSize: Size, color: CodableColor | undefined) => void;
  readonly onClose: () => void;
}

export interface FolderImportProps {
  readonly store: EditorStore;
  readonly rowId: string;
  readonly folder: FileSystemDirectoryEntry;
  readonly onClose: () => void;
}
