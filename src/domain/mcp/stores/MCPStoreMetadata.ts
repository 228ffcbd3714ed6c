/*
 * Reads and writes the texts of an app's listing, split into those kept per version and those kept
 * on the app info. Reading walks the chosen versions one by one and groups the locales under each.
 * Writing first sorts the arguments into one map of changes per side, keyed by locale, then sends
 * the version texts and after them the app info texts. Both directions choose versions through the
 * same helper, which without a version id gives reads the whole list and writes the editable
 * versions. Nothing is kept between calls, so the store's answers are fetched anew each time.
 */
import { ASCAppStoreVersion } from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import type { ASCVersionApi } from "#domain/appStoreConnect/ASCVersionApi.ts";
import { AppStoreConnectVersionMetadata } from "#domain/appStoreConnect/metadata/AppStoreConnectVersionMetadata.ts";
import type {
  ASCChanges,
  ASCMetadataApi,
} from "#domain/appStoreConnect/metadata/ASCMetadataApi.ts";
import {
  ASC_METADATA_FIELDS,
  ASCMetadataField,
} from "#domain/appStoreConnect/metadata/ASCMetadataField.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import type { MCPPayload } from "../MCPResultEncoding.ts";
import { MCPToolError } from "../MCPToolError.ts";
import { applyChanges, type ChangesByLocale, writeVersions } from "./writeListingTexts.ts";

type Api = ASCVersionApi &
  Pick<
    ASCMetadataApi,
    | "listAppInfos"
    | "listAppInfoLocalizations"
    | "updateVersionLocalization"
    | "updateAppInfoLocalization"
  >;

/** The texts of an app's listing, as agents read and write them. */
export const MCPStoreMetadata = { read, update, updateDescriptions };

async function read(api: Api, appId: string, versionId?: string): Promise<MCPPayload> {
  const versions = [];
  // Awaiting one version at a time keeps the payload in the order in which the versions were
  // listed; the sort further down orders only the locales within a version.
  for (const version of await versionsOf(api, appId, versionId, "read")) {
    const { platform, versionString, appStoreState } = version.attributes;
    const locales = await api.listLocalizations(version.id);
    versions.push({
      version_id: version.id,
      platform,
      version_string: versionString,
      app_store_state: appStoreState,
      editable: ASCAppStoreVersion.isEditable(version),
      locales: locales
        .map(({ attributes }) => textsOf(attributes, false))
        .sort((a, b) => a.locale.localeCompare(b.locale)),
    });
  }
  // An app without them still has its versions to tell of.
  const infos = await AppStoreConnectVersionMetadata.editableAppInfoLocalizations(api, appId).catch(
    () => [],
  );
  const appInfo = infos.map(({ attributes }) => textsOf(attributes, true));
  // An empty list becomes undefined, so app_info has no value both when there are no such
  // localizations and when the lookup above failed.
  return { app_id: appId, versions, app_info: appInfo.length > 0 ? appInfo : undefined };
}

/**
 * Takes one half of the metadata fields, chosen by ofApp, and puts each under the argument key
 * that changesIn looks for, so an agent meets the same keys in reading and in writing. A field
 * that the attributes lack stays in the result as undefined.
 */
function textsOf(
  attributes: { readonly locale: string } & Partial<Readonly<Record<ASCMetadataField, string>>>,
  ofApp: boolean,
) {
  const texts = ASC_METADATA_FIELDS.filter(
    (field) => ASCMetadataField.isAppInfo(field) === ofApp,
  ).map((field) => [ASCMetadataField.argumentKey(field), attributes[field]] as const);
  return { locale: attributes.locale, ...Object.fromEntries(texts) };
}

/** Checks every text before it writes the first. */
async function update(api: Api, appId: string, args: MCPArguments): Promise<MCPPayload> {
  const { ofVersions, ofApp } = changesIn(args);
  // writableVersions throws when the app has no editable version, so it is asked only if there is
  // a version text to write. A call with app info texts alone therefore works without such a
  // version.
  const versions =
    ofVersions.size > 0
      ? await writeVersions(api, await writableVersions(api, appId, args), ofVersions)
      : [];
  if (ofApp.size === 0) return { app_id: appId, versions };

  // A failed lookup is passed on to the caller here, whereas read takes it for an app without app
  // info texts.
  const appInfo = await applyChanges(
    ofApp,
    await AppStoreConnectVersionMetadata.editableAppInfoLocalizations(api, appId),
    "no app info localization for this locale",
    async (id, saved) => {
      await api.updateAppInfoLocalization(id, saved);
      return { saved };
    },
  );
  return { app_id: appId, versions, app_info: appInfo };
}

/**
 * A locale enters a map only together with a text. An entry that holds nothing but its locale
 * leaves both maps empty, and update then answers with an empty versions list without having sent
 * a request.
 */
function changesIn(args: MCPArguments) {
  const ofVersions = new Map<string, ASCChanges>();
  const ofApp = new Map<string, ASCChanges>();
  // The index is carried along for the error, so that the agent learns which entry of its own
  // array is too long.
  for (const [index, entry] of requiredEntries(args, "locales").entries()) {
    const locale = entry.requiredString("locale");
    for (const field of ASC_METADATA_FIELDS) {
      const key = ASCMetadataField.argumentKey(field);
      const text = entry.string(key);
      // Only undefined leaves a field untouched; any other value, however short, becomes a change.
      if (text === undefined) continue;
      if (ASCMetadataField.exceedsLimit(field, text)) {
        const why = `${locale} exceeds App Store Connect's ${ASCMetadataField.limit(field)} character limit`;
        throw MCPToolError.invalidArgument(`locales[${index}].${key}`, why);
      }
      const changes = ASCMetadataField.isAppInfo(field) ? ofApp : ofVersions;
      // Spreading the earlier changes keeps what former entries gave for this locale. Two entries
      // for de-DE with different fields end as one change with both, and where they share a field
      // the later text wins.
      changes.set(locale, { ...changes.get(locale), [field]: text });
    }
  }
  return { ofVersions, ofApp };
}

async function updateDescriptions(
  api: Api,
  appId: string,
  args: MCPArguments,
): Promise<MCPPayload> {
  // Reading the arguments comes before the versions are fetched, so an entry without a locale or
  // description is refused before any request. A locale that is listed twice keeps its last
  // description, as later pairs of a Map replace earlier ones.
  const changes: ChangesByLocale = new Map(
    requiredEntries(args, "descriptions").map((entry) => [
      entry.requiredString("locale"),
      { description: entry.requiredString("description") },
    ]),
  );
  const versions = await writableVersions(api, appId, args);
  return { app_id: appId, results: await writeVersions(api, versions, changes) };
}

/**
 * An absent array and an empty one are treated alike, so callers can rely on at least one entry.
 */
function requiredEntries(args: MCPArguments, key: string): readonly MCPArguments[] {
  const entries = args.objectArray(key) ?? [];
  if (entries.length === 0) throw MCPToolError.missingArgument(key);
  return entries;
}

function writableVersions(api: Api, appId: string, args: MCPArguments) {
  return versionsOf(api, appId, args.string("version_id"), "write");
}

/** The version that an agent names, whatever its state, or else all that the purpose allows. */
async function versionsOf(
  api: Api,
  appId: string,
  versionId: string | undefined,
  purpose: "read" | "write",
): Promise<readonly ASCAppStoreVersion[]> {
  // The whole list is fetched even for a single id, because finding the id in it is what ties the
  // version to this app.
  const all = await api.listAppStoreVersions(appId);
  if (versionId) {
    const version = all.find(({ id }) => id === versionId);
    if (!version) throw MCPToolError.notFound(`App Store version ${versionId}`);
    return [version];
  }
  const versions = purpose === "read" ? all : all.filter(ASCAppStoreVersion.isEditable);
  // Callers never get an empty list: either there is something to work on or the error below says
  // what is missing for the purpose.
  if (versions.length > 0) return versions;
  throw MCPToolError.expected(
    purpose === "read"
      ? `App ${appId} has no App Store versions`
      : `App ${appId} has no editable App Store version (a version must be in an editable state such as Prepare for Submission)`,
  );
}
