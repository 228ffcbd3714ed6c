/*
 * Joins apps to their versions from one answer that keeps the two apart: apps under "data",
 * versions under "included". The included versions are indexed by id first, then each app row
 * looks up the ids it refers to. The order of versions is therefore that of the app's references,
 * and ids without a decoded version are dropped. The platform and screenshot questions are passed
 * on to the version record's own checks.
 */
import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";
import { ASCApp } from "./ASCApp.ts";
import { ASCAppStoreVersion, ASCAppStoreVersionAttributes } from "./ASCAppStoreVersion.ts";
import type { ASCPlatform } from "../ASCPlatform.ts";

export interface ASCAppWithVersions {
  readonly app: ASCApp;
  readonly versions: readonly ASCAppStoreVersion[];
}

export const ASCAppWithVersions = { decodeList, platforms, hasScreenshotUploadableVersion };

/** Reads an answer whose apps refer to the versions that come with it. */
function decodeList(response: JsonValue): ASCAppWithVersions[] {
  const object = new JsonObject(response, "ASCAppListWithVersionsResponse");
  const included = object.optArray("included", decodeIncluded) ?? [];
  // The flatMap both drops the undefined entries and forms the key pairs. If an id occurs twice,
  // the later version wins.
  const versions = new Map(included.flatMap((version) => (version ? [[version.id, version]] : [])));
  return object.array("data", (value) => {
    const row = new JsonObject(value, "AppRow");
    return {
      app: { id: row.string("id"), attributes: ASCApp.decodeAttributes(row.get("attributes")) },
      versions: versionIds(row)
        .map((id) => versions.get(id))
        .filter((version) => version !== undefined),
    };
  });
}

/** None for a resource of another type. */
function decodeIncluded(value: JsonValue): ASCAppStoreVersion | undefined {
  const object = new JsonObject(value, "IncludedItem");
  const id = object.string("id");
  const type = object.string("type");
  const attributes = object.optObject("attributes", ASCAppStoreVersionAttributes.decode);
  // A version that comes without attributes is left out too, as there is nothing to show for it.
  return attributes && type === "appStoreVersions" ? { id, attributes } : undefined;
}

function versionIds(row: JsonObject): string[] {
  // Each level may be missing: without relationships, version links or their data the chain ends
  // in undefined, and the app gets an empty list of versions.
  const references = row
    .optObject("relationships", (value) => new JsonObject(value, "Relationships"))
    ?.optObject("appStoreVersions", (value) => new JsonObject(value, "VersionLinks"))
    ?.optArray("data", (value) => {
      const reference = new JsonObject(value, "Reference");
      return { type: reference.string("type"), id: reference.string("id") };
    });
  return (references ?? []).map(({ id }) => id);
}

function platforms({ versions }: ASCAppWithVersions): readonly ASCPlatform[] {
  return ASCAppStoreVersion.platforms(versions);
}

function hasScreenshotUploadableVersion({ versions }: ASCAppWithVersions): boolean {
  return versions.some(ASCAppStoreVersion.isScreenshotUploadable);
}
