import type { FileCopy } from "#domain/canvas/FileCopy.ts";
import type { NewRowDefaults } from "#domain/canvas/NewRowDefaults.ts";
import type { Size } from "#domain/core/geometry.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { TextAutoFitResult } from "#domain/localization/translations/TextAutoFit.ts";
import type { MeasureText } from "#domain/text/MeasureText.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import type { MCPEditingToolName } from "../tools/toolTable.ts";

/**
 * What an editing tool does to a document. It fails with words for the agent, and only names the
 * files that the edited document needs: the caller writes them before it keeps the document.
 */
export type EditHandler = (
  args: MCPArguments,
  data: ProjectData,
  context: MCPEditContext,
) => MCPEdit;

/** Some of the editing tools, by name. */
export type EditHandlers = Partial<Readonly<Record<MCPEditingToolName, EditHandler>>>;

export interface MCPEdit {
  readonly data: ProjectData;
  readonly result: MCPEditResult;
}

/** What the edits of one run know and ask for besides the document. */
export interface MCPEditContext {
  /** The families that a text may be set in. */
  readonly fonts: ReadonlySet<string>;
  /**
   * The sizes of the pictures that the run names, by path; for one that can't be used, why, where it
   * is known.
   */
  readonly images: ReadonlyMap<string, Size | string | undefined>;
  readonly svgPresets: readonly { readonly id: string; readonly content: string }[];
  readonly newRowDefaults: NewRowDefaults;
  readonly measureText: MeasureText;
  /** The line height of the system's font; 0 where nothing can measure. */
  readonly naturalLineHeight: (fontSize: number, fontWeight: number) => number;
  /** The pictures to write among the project's resources, by the path they were read from. */
  readonly staged: { readonly fileName: string; readonly path: string }[];
  /** The resources to copy, once the staged pictures are written; in any order. */
  readonly copies: FileCopy[];
}

export type MCPEditResult =
  | { readonly kind: "row" | "shape" | "deletedRow"; readonly id: string }
  | { readonly kind: "deletedShape"; readonly id: string; readonly rowId: string }
  /** The language whose picture it is: the base language for the one that all fall back to. */
  | { readonly kind: "replacedImage"; readonly id: string; readonly locale: string }
  | {
      readonly kind: "translation";
      readonly shapeId: string;
      readonly locale: string;
      /** Every text box that shows the translation and was fitted to it, by shape. */
      readonly fits: ReadonlyMap<string, TextAutoFitResult>;
    }
  | {
      readonly kind: "imported";
      readonly rowId: string;
      readonly count: number;
      readonly locale: string;
      readonly failures: readonly string[];
    }
  | { readonly kind: "locales" | "project" };
