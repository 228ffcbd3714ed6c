import type { Wording } from "#domain/core/Wording.ts";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";
import type { ASCPlacementType } from "../records/ASCLibraryPlacement.ts";
import type { ASCScreenshotSetParent } from "../ASCScreenshotSetParent.ts";

/** One place on the App Store that is to show a picture. */
export interface AssetSlot {
  readonly parent: ASCScreenshotSetParent;
  readonly placementType: ASCPlacementType;
  readonly file: StagedScreenshotFile;
  readonly rowLabel: string;
  readonly label: Wording;
}

/** Marks the library's pictures that were made here: no others are ever deleted. */
const PREFIX = "zentarro-";

export const AssetSlot = { fileName, referenceName, isOurs };

function fileName(md5: string): string {
  return `${PREFIX}${md5}.png`;
}

/** How the library lists the picture. The store takes no comma in it. */
function referenceName(rowLabel: string, md5: string): string {
  return `${rowLabel.replaceAll(",", " ")} · ${md5.slice(0, 12)}`;
}

function isOurs(name = ""): boolean {
  return name.startsWith(PREFIX);
}
