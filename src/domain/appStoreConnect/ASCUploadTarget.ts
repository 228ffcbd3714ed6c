import type { Size } from "../core/geometry.ts";
import type { Wording } from "../core/Wording.ts";
import type { ASCDisplayType } from "./ASCDisplayType.ts";
import type { ASCScreenshotSetParentKind } from "./ASCScreenshotSetParent.ts";

/** What one row uploads to one version, custom product page or experiment treatment. */
export interface ASCUploadTarget {
  readonly versionId: string;
  /** The destination's title. */
  readonly versionLabel: Wording;
  readonly parentKind: ASCScreenshotSetParentKind;
  readonly rowId: string;
  readonly rowLabel: string;
  readonly rowSize: Size;
  readonly templateCount: number;
  readonly displayType: ASCDisplayType;
  /** There is at least one. */
  readonly localizations: readonly ASCTargetLocalization[];
}

export interface ASCTargetLocalization {
  /** The store's id. */
  readonly id: string;
  /** The store's language code, such as "de-DE". */
  readonly label: string;
  /** The project's language that is drawn for it. */
  readonly localeCode: string;
}
