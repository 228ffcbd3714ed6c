import type { MCPEditContext } from "#domain/mcp/edits/MCPEdit.ts";
import { newRowDefaults } from "#page/settings/appSettings.ts";
import { measureText, systemLineHeight } from "#render/text/measureText.ts";
import { SVG_PRESETS } from "../editor/svg/svgPresets.ts";
import type { NamedPictures } from "./readImages.ts";

/** What agents' edits know of the page. It collects the files of one attempt: make a new one for each. */
export function editContext(fonts: ReadonlySet<string>, images: NamedPictures): MCPEditContext {
  return {
    fonts,
    images,
    svgPresets: SVG_PRESETS,
    newRowDefaults: newRowDefaults(),
    measureText,
    naturalLineHeight: systemLineHeight,
    staged: [],
    copies: [],
  };
}
