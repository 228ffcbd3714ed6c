/*
 * Decodes app infos and decides from their state whether their texts can be edited. That decision
 * picks the app info whose localizations are read for editing.
 */
import type { JsonValue } from "#domain/core/json.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";

/** What an app is called and how it treats data, apart from any version. */
export interface ASCAppInfo {
  readonly id: string;
  readonly attributes?: { readonly state?: string; readonly appStoreState?: string };
}

export const ASCAppInfo = { decode, effectiveState, isEditable };

/**
 * Adding a state here changes which app info `editableAppInfoLocalizations` chooses, as it takes
 * the first one that matches.
 */
const EDITABLE = new Set([
  "PREPARE_FOR_SUBMISSION",
  "DEVELOPER_REJECTED",
  "REJECTED",
  "METADATA_REJECTED",
  "WAITING_FOR_REVIEW",
  "IN_REVIEW",
]);

function decode(value: JsonValue): ASCAppInfo {
  const object = new JsonObject(value, "ASCAppInfo");
  return {
    id: object.string("id"),
    attributes: object.optObject("attributes", (json) => {
      const attributes = new JsonObject(json, "ASCAppInfo.Attributes");
      return {
        state: attributes.optString("state"),
        appStoreState: attributes.optString("appStoreState"),
      };
    }),
  };
}

/**
 * `state` wins and `appStoreState` counts only when it is missing: with just `appStoreState`
 * "REJECTED", the result is "REJECTED".
 */
function effectiveState({ attributes }: ASCAppInfo): string | undefined {
  return attributes?.state ?? attributes?.appStoreState;
}

function isEditable(info: ASCAppInfo): boolean {
  return EDITABLE.has(effectiveState(info) ?? "");
}
