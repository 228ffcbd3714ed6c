/*
 * Points shapes at new pictures and records which files have to be copied for them. The context
 * supplies sizes of pictures by path; the handlers derive file names through `DocumentEditing`,
 * push name and path onto the shared `staged` list, and return the changed document. Replacing
 * handles one shape and fails as a whole, while importing goes on with the pictures that could be
 * read.
 */
import { DocumentEditing } from "#domain/canvas/DocumentEditing.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import { MCPToolError } from "../MCPToolError.ts";
import { reason, requirePicture } from "./editFiles.ts";
import { baseLocale, imageLocale, requireLocale, requireRow, requireShape } from "./editTargets.ts";
import type { EditHandlers, MCPEditContext } from "./MCPEdit.ts";

export const pictureEdits = {
  replace_image: (args, data, context) => {
    const { shape, row } = requireShape(args, data);
    if (!CanvasShapeModel.holdsImage(shape)) {
      throw MCPToolError.invalidArgument("shape_id", "not a device or image shape");
    }
    const { path, size } = requirePicture(args, "image_path", context);
    // Naming the base language gives undefined, the same as naming none.
    const localeCode = imageLocale(args, data, "locale");
    const fileName = DocumentEditing.screenshotImageFileName(shape.id, localeCode);
    // Pushed after the checks, because the list outlives this call and a refused edit would leave
    // its entry there. The name must be the one that `pointShape` gets below.
    context.staged.push({ fileName, path });
    return {
      data: DocumentEditing.pointShape(data, row.id, shape.id, fileName, size, localeCode),
      result: { kind: "replacedImage", id: shape.id, locale: localeCode ?? baseLocale(data) },
    };
  },

  /** The one tool that succeeds in part: it tells what it left out. */
  import_screenshots: (args, data, context) => {
    const row = requireRow(args, data);
    const { pictures, failures } = readablePictures(args, context);
    const locale = importLocale(args, data);
    // Cut after the unreadable paths are dropped, so these use up no room: 5 readable pictures and
    // a capacity of 4 leave 1.
    const taken = pictures.slice(0, capacity(args, row));
    const left = pictures.length - taken.length;
    if (left > 0) failures.push(`${left} image(s) were not imported (column cap reached?)`);

    // Takes just the sizes; the base language is passed as undefined.
    const staged = DocumentEditing.stageImport(
      data,
      row.id,
      taken.map(({ size }) => size),
      locale === baseLocale(data) ? undefined : locale,
    );
    // Names and pictures are paired by position, so `taken` must keep the order in which its sizes
    // were sent.
    const files = staged.fileNames.map((fileName, index) => ({
      fileName,
      path: taken[index]!.path,
    }));
    context.staged.push(...files);
    return {
      data: staged.data,
      result: { kind: "imported", rowId: row.id, count: taken.length, locale, failures },
    };
  },
} satisfies EditHandlers;

function readablePictures(args: MCPArguments, { images }: MCPEditContext) {
  const paths = args.stringArray("paths") ?? [];
  if (paths.length === 0) throw MCPToolError.missingArgument("paths");
  const failures: string[] = [];
  // A readable path yields one entry and a failed one none, which keeps the agent's order and
  // leaves a message for each failure.
  const pictures = paths.flatMap((path) => {
    const size = images.get(path);
    if (typeof size === "object") return [{ path, size }];
    failures.push(`Could not load ${path}${reason(size)}`);
    return [];
  });
  // One readable picture is enough to go on; the failures then travel in the result.
  if (pictures.length === 0) {
    throw MCPToolError.unreadableFiles(`No images could be loaded: ${failures.join("; ")}`);
  }
  return { pictures, failures };
}

/** The language that the editor shows, unless the agent names another. */
function importLocale(args: MCPArguments, data: ProjectData): string {
  // An absent locale means the active language, which may differ from the base that
  // `replace_image` falls back to.
  const code = args.string("locale");
  if (code === undefined) return ProjectData.resolvedLocaleState(data).activeLocaleCode;
  if (!code) throw MCPToolError.invalidArgument("locale", 'expected a locale code such as "de-DE"');
  return requireLocale(args, data, "locale");
}

function capacity(args: MCPArguments, row: ScreenshotRow): number {
  const cap = args.int("max_templates_per_row");
  // Without a cap, `slice(0, Infinity)` keeps the whole list.
  return cap === undefined ? Infinity : DocumentEditing.importCapacity(row, cap);
}
