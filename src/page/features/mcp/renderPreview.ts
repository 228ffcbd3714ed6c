/*
 * Draws a row, or one column of it, as a single PNG that fits a longest side, and answers with the
 * picture and a line of text about it. The row, its columns, the locale and the column index are
 * checked before anything is drawn. The row is then resolved for the locale, and its columns pass
 * through one queue that all previews share, to be placed side by side on one surface. That
 * surface is released whether or not the drawing succeeds.
 */
import { createQueue } from "#domain/core/createQueue.ts";
import { clamp } from "#domain/core/numbers.ts";
import { ProjectData } from "#domain/document/ProjectData.ts";
import type { ScreenshotRow } from "#domain/document/rows/ScreenshotRow.ts";
import { LocaleService } from "#domain/localization/LocaleService.ts";
import type { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import type { MCPToolResult } from "#domain/mcp/MCPToolResult.ts";
import { releaseSurface, resizeSurface } from "#render/drawingSurface.ts";
import type { RenderResources } from "#render/RenderResources.ts";
import { FILES_AT_ONCE } from "#render/screenshotFiles/fileWorkers.ts";
import { screenshotPicture } from "#render/screenshotFiles/screenshotFile.ts";
import { renderContext } from "#render/templates/renderTemplate.ts";
import { requireProject } from "./findProject.ts";
import { givingWay } from "./givingWay.ts";
import { requireLocale } from "./requireLocale.ts";
import { withProject } from "./withProject.ts";

/** The pixels of the longest side. */
const DIMENSION = { least: 100, usual: 700, most: 1200 };

/** The screenshots of all previews: more at once would only fill the memory. */
const inTurn = createQueue(FILES_AT_ONCE);

/** A small picture of a row, or of one of its screenshots. */
export async function renderPreview(args: MCPArguments): Promise<MCPToolResult> {
  return withProject(await requireProject(args), async ({ data, loader }) => {
    const rowId = args.uuid("row_id");
    const row = ProjectData.row(data, rowId);
    if (!row) throw MCPToolError.notFound(`Row ${rowId}`);
    const { length } = row.templates;
    if (length === 0) throw MCPToolError.expected("Row has no template columns");

    const state = ProjectData.resolvedLocaleState(data);
    const locale = requireLocale(args, state) ?? state.activeLocaleCode;
    // A size out of range is moved to the nearest end, not refused: 50 becomes 100, 5000 becomes
    // 1200, and no argument gives 700.
    const longest = clamp(
      args.int("max_dimension") ?? DIMENSION.usual,
      DIMENSION.least,
      DIMENSION.most,
    );
    const only = args.int("template_index");
    // This refuses a negative index too, as `templates[-1]` is undefined.
    if (only !== undefined && !row.templates[only]) {
      throw MCPToolError.invalidArgument("template_index", `row has ${length} columns`);
    }
    const columns = only === undefined ? [...row.templates.keys()] : [only];
    const shown = LocaleService.resolveRow(row, locale, state);
    const resources = givingWay(loader);
    const preview = await drawPreview(shown, columns, locale, longest, resources);

    const place = `row ${data.rows.indexOf(row)} (${row.label})`;
    const size = `${preview.width}x${preview.height}`;
    return {
      content: [
        { type: "image", data: await base64(preview.png), mimeType: "image/png" },
        { type: "text", text: `Rendered ${place} at ${size}, locale ${locale}` },
      ],
    };
  });
}

/** Workers draw each screenshot as an export does, and hand back no more of it than shows. */
async function drawPreview(
  row: ScreenshotRow,
  columns: readonly number[],
  localeCode: string,
  longest: number,
  resources: RenderResources,
) {
  const fullWidth = row.templateWidth * columns.length;
  // The preview is never enlarged. Three columns of 1000 by 2000 at a longest side of 700 give a
  // scale of 700 / 3000, so 700 by 467.
  const scale = Math.min(1, longest / Math.max(fullWidth, row.templateHeight));
  const width = Math.max(1, Math.round(fullWidth * scale));
  const height = Math.max(1, Math.round(row.templateHeight * scale));
  /** Neighbours share their edge, wherever it is rounded to. */
  const edge = (slot: number) => Math.round(slot * row.templateWidth * scale);

  const preview = renderContext("preview");
  resizeSurface(preview, width, height);
  try {
    // `index` is the column in the row, `slot` its place in the preview. With `template_index` 2
    // alone, `index` is 2 and `slot` is 0, so the picture starts at the left edge.
    await Promise.all(
      columns.map(async (index, slot) => {
        // The width is the distance between rounded edges, not a rounded width, so no gap or
        // overlap builds up: edges at 0, 233, 467 and 700 give widths of 233, 234 and 233. A
        // column that would round to nothing still gets one pixel.
        const size = { width: Math.max(1, edge(slot + 1) - edge(slot)), height };
        const input = { row, index, localeCode };
        const { picture } = await inTurn(() => screenshotPicture(input, resources, size));
        preview.drawImage(picture, edge(slot), 0);
        // Closing gives the picture's memory back now, not when it happens to be collected.
        picture.close();
      }),
    );
    const png = await preview.canvas.convertToBlob();
    return { png, width, height };
  } finally {
    releaseSurface(preview);
  }
}

function base64(file: Blob): Promise<string> {
  return new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => {
      // The result is a data URL, and only what follows its first comma is base64:
      // "data:image/png;base64,AAAA" gives "AAAA".
      const address = reader.result as string;
      resolve(address.slice(address.indexOf(",") + 1));
    };
    reader.onerror = () => reject(reader.error ?? new Error("Could not read the preview"));
    reader.readAsDataURL(file);
  });
}
