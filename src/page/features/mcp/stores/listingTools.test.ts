import { beforeEach, expect, test } from "vitest";
import { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { Project } from "#domain/project/Project.ts";
import type { AppIds } from "#test/stores/AppStoreConnectStandIn.ts";
import { startAppStore } from "#test/stores/startAppStore.ts";
import type { ToolHandler } from "../ToolHandler.ts";
import {
  getAppStoreMetadata,
  listAppStoreApps,
  updateAppStoreDescription,
  updateAppStoreMetadata,
} from "./listingTools.ts";

const { store } = await startAppStore();
/**
 * The id starts with 0 so that tests can derive others: replace changes the first 0 alone, giving
 * an id that starts with 1 or 2.
 */
const trips = Project.make("Trips", "0B9E7A54-1B2C-4D3E-8F90-A1B2C3D4E5F6");
let app: AppIds;

beforeEach(() => {
  store.recover();
  app = store.addApp("Trips", ["en-US", "de-DE"]);
  store.journal.length = 0;
  const linked = { ...trips, ascAppId: app.appId };
  const plain = Project.make("Plain", trips.id.replace("0", "1"));
  // The tools look projects up in this index. It holds the ids starting with 0 and 1; the one
  // starting with 2 is in no library.
  Object.assign(host, {
    readProjectIndex: async () => ({ projects: [linked, plain].map(Project.encode) }),
  });
});

/**
 * A project_id among the arguments replaces the linked project's.
 */
const call = async (tool: ToolHandler, args: Readonly<Record<string, unknown>> = {}) =>
  (await tool(new MCPArguments({ project_id: trips.id, ...args }), "1")).structuredContent;
const written = () => store.journal.filter(({ method }) => method !== "GET");
const texts = (type: string, id: string) => store.resources.find(type, id)!.attributes;

test("apps name the projects that are linked to them", async () => {
  const { apps } = (await call(listAppStoreApps)) as { apps: readonly object[] };
  // This test's app was added last, so it is looked for at the end, whatever else the store lists.
  expect(apps.at(-1)).toEqual({
    id: app.appId,
    name: "Trips",
    bundle_id: "com.example.trips",
    linked_project_ids: [trips.id],
  });
});

test("changed texts go to each language, and are read again", async () => {
  // The two en-US entries merge: the later description wins, while the subtitle of the first is
  // kept. \"de\" isn't taken for \"de-DE\" and is skipped. The subtitle belongs to the app info,
  // not to the version, so en-US is updated in both places.
  const locales = [
    { locale: "en-US", description: "Plan", subtitle: "Go", promotional_text: "" },
    { locale: "en-US", description: "Plan every step" },
    { locale: "de", keywords: "Reise" },
  ];
  expect(await call(updateAppStoreMetadata, { locales })).toEqual({
    app_id: app.appId,
    versions: [
      {
        version_id: app.versionId,
        platform: "IOS",
        updated: ["en-US"],
        skipped: [{ locale: "de", reason: "no localization for this locale on the version" }],
      },
    ],
    app_info: { updated: ["en-US"], skipped: [] },
  });
  expect(await call(getAppStoreMetadata)).toMatchObject({
    versions: [
      {
        editable: true,
        locales: [
          { locale: "de-DE" },
          { locale: "en-US", description: "Plan every step", promotional_text: "" },
        ],
      },
    ],
    app_info: [{ locale: "en-US", subtitle: "Go" }, { locale: "de-DE" }],
  });
});

test("a language that the store refuses doesn't keep the others back", async () => {
  const english = app.localizations["en-US"]!;
  // Only the change to the English texts is refused; the German one must still go through.
  store.failNext({ kind: "status", status: 403 }, { method: "PATCH", path: `/${english}` });
  const descriptions = ["en-US", "de-DE"].map((locale) => ({ locale, description: locale }));
  expect(await call(updateAppStoreDescription, { descriptions })).toMatchObject({
    results: [
      {
        updated: ["de-DE"],
        skipped: [{ locale: "en-US", reason: expect.stringMatching(/returned 403/) }],
      },
    ],
  });
});

test("release notes that a first version can't have are told, the other texts are written", async () => {
  const body = { errors: [{ detail: "The attribute 'whatsNew' can't be edited" }] };
  // The refusal names the release notes alone, so the keywords have to arrive with a further
  // request. German is therefore both updated and skipped in the answer.
  store.failNext({ kind: "status", status: 409, body }, { method: "PATCH" });
  const locales = [{ locale: "de-DE", whats_new: "Neu", keywords: "Reise" }];
  expect(await call(updateAppStoreMetadata, { locales })).toMatchObject({
    versions: [
      {
        updated: ["de-DE"],
        skipped: [{ locale: "de-DE", reason: expect.stringContaining("whatsNew") }],
      },
    ],
  });
  // Read from the store itself, so the check doesn't rest on what the tool says it wrote.
  const german = texts("appStoreVersionLocalizations", app.localizations["de-DE"]!);
  expect(german).toMatchObject({ keywords: "Reise" });
  expect(german).not.toHaveProperty("whatsNew");
});

// The first row shows how a name's length is counted. Each astronaut is one visible character but
// 7 UTF-16 units, so 30 of them make a string of length 210 that still fits the limit of 30. The
// 31 plain letters don't, and the message points at index 1.
test.each<readonly [ToolHandler, object, string]>([
  [
    updateAppStoreMetadata,
    {
      locales: [
        { locale: "de-DE", name: "👩🏽‍🚀".repeat(30) },
        { locale: "en-US", name: "a".repeat(31) },
      ],
    },
    "'locales[1].name': en-US exceeds App Store Connect's 30 character limit",
  ],
  [updateAppStoreMetadata, { locales: [] }, "Missing required argument: locales"],
  [updateAppStoreDescription, { descriptions: [{ locale: "de-DE" }] }, "argument: description"],
  [getAppStoreMetadata, { version_id: "none" }, "App Store version none not found"],
  [getAppStoreMetadata, { project_id: trips.id.replace("0", "1") }, "No App Store Connect app id"],
  [getAppStoreMetadata, { project_id: trips.id.replace("0", "2") }, "not found"],
])("%o refuses %o before it writes", async (tool, args, message) => {
  await expect(call(tool, { ...args })).rejects.toThrow(message);
  expect(written()).toEqual([]);
});
