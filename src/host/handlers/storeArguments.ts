/** The tests of what the page sends to the stores' services. What fails one refuses the request. */
import { ASC_PLATFORMS, type ASCPlatform } from "#domain/appStoreConnect/ASCPlatform.ts";
import {
  ASC_SCREENSHOT_SET_PARENT_KINDS,
  type ASCScreenshotSetParent,
} from "#domain/appStoreConnect/ASCScreenshotSetParent.ts";
import { isJsonRecord } from "#domain/core/json.ts";
import type { StagedScreenshotFile } from "#domain/store/StagedScreenshotFile.ts";

/** A text that isn't empty; `what` names it in the refusal. */
export function textOf(value: unknown, what: string): string {
  if (typeof value !== "string" || value === "") throw new Error(`Invalid ${what}`);
  return value;
}

export function parentOf(value: unknown): ASCScreenshotSetParent {
  const { kind, id } = isJsonRecord(value) ? value : {};
  const known = ASC_SCREENSHOT_SET_PARENT_KINDS.find((entry) => entry === kind);
  if (!known || typeof id !== "string" || id === "") {
    throw new Error("Invalid screenshot set parent");
  }
  return { kind: known, id };
}

export function platformOf(value: unknown): ASCPlatform {
  const platform = ASC_PLATFORMS.find((known) => known === value);
  if (!platform) throw new Error("Invalid platform");
  return platform;
}

/** Of a handle only the id counts; one that names no staged file is refused where files are kept. */
export function stagedFileOf(value: unknown): StagedScreenshotFile {
  const id = isJsonRecord(value) ? value["id"] : undefined;
  return { id: typeof id === "string" ? id : "", fileSize: 0, md5: "" };
}
