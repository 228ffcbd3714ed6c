/*
 * Checks that tools read the arguments they declare. For each tool that isn't a job, it makes
 * sample arguments out of the input schema, runs a series of calls against a fake host, and spies
 * on MCPArguments.value to learn which parts of the schema were asked for. Only the reading
 * counts, so a call may fail without failing the test. Parts are compared as objects, not by name,
 * so a handler has to read with the very schema objects that the catalog gives out.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { newId } from "#domain/core/newId.ts";
import { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import { MCPToolCatalog } from "#domain/mcp/MCPToolCatalog.ts";
import type { Schema, SchemaProperties } from "#domain/mcp/Schema.ts";
import { isJobTool } from "#domain/mcp/tools/jobTools.ts";
import { Project } from "#domain/project/Project.ts";
import { createResourceLoader } from "#render/resources/ResourceLoader.ts";
import { makeDocument, makeLocaleState, makeRow, makeShape } from "#test/documents.ts";
import { openDocument } from "#test/editor/openStore.ts";
import { mcpApp } from "./mcpApp.ts";
import { runMcpCall } from "./runMcpCall.ts";

type Values = Readonly<Record<string, unknown>>;

const project = { ...Project.make("Trips", newId()), ascAppId: "1" };
const text = makeShape({ id: newId(), type: "text", text: "Go" });
const device = makeShape({ id: newId(), type: "device", deviceCategory: "iphone" });
const phone = { id: newId(), templateCount: 1, templateWidth: 1242, templateHeight: 2688 };
/**
 * The samples name the text as shape_id, and the device where a picture is to be replaced.
 */
const row = makeRow({ ...phone, shapes: [text, device] });
const header = makeRow({ templateCount: 1, templateWidth: 3840, templateHeight: 1646 });
const document = makeDocument([row, header], makeLocaleState(["en", "de"]));
const template = row.templates[0]!.id;

/** What an argument of this name must be, wherever it stands, for a tool to read the next one. */
const VALUES: Values = {
  project_id: project.id,
  row_id: row.id,
  before_row_id: row.id,
  after_row_id: row.id,
  row_ids: [row.id],
  template_id: template,
  before_template_id: template,
  after_template_id: template,
  template_index: 0,
  template_count: 1,
  shape_id: text.id,
  shape_ids: [text.id, device.id],
  locale: "de",
  locale_code: "de",
  locale_codes: ["de"],
  background_image_locale: "de",
  version_ids: ["1"],
  set_ids: ["1"],
  size: "1242x2688",
  color: "#112233",
  outline_color: "#112233",
  font_name: "Futura",
  device_frame_id: "iphone17pro-silver-landscape",
  traffic_proportion: 50,
  operations: [{ tool: "add_row", arguments: {} }],
  entries: [{ shape_id: text.id, locale_code: "de", text_runs: [{ text: "a" }] }],
};

/** Arguments that a tool reads only beside others, which it doesn't always ask for. */
const TOGETHER: Readonly<Record<string, readonly Values[]>> = {
  list_catalog: [{ kind: "fonts" }],
  add_shape: [{ type: "svg" }, { type: "image" }, { type: "text", text_runs: [{ text: "a" }] }],
  replace_image: [{ shape_id: device.id, locale: "de" }],
  prepare_app_store_experiment_treatment: [
    { experiment_name: "a", treatment_name: "a", platform: "IOS" },
  ],
};

/**
 * A value known for the name wins over one made from the type. hasOwn keeps a key from matching
 * something inherited from Object.prototype.
 */
function sample(key: string, schema: Schema): unknown {
  if (Object.hasOwn(VALUES, key)) return VALUES[key];
  switch (schema.type) {
    case "string":
      return schema.enum?.[0] ?? "a";
    case "number":
    case "integer":
      return 100;
    case "boolean":
      return true;
    case "array":
      // Two items from the same item schema, so that a list has more than one element.
      return [sample("", schema.items!), sample("", schema.items!)];
    case "object":
      return samples(schema.properties);
  }
}

/**
 * Works in turns with sample, which comes back here for nested objects, so the result is as deep
 * as the schema.
 */
function samples(properties: SchemaProperties = {}): Values {
  const entries = Object.entries(properties);
  return Object.fromEntries(entries.map(([key, schema]) => [key, sample(key, schema)]));
}

/** Everything at once, and each argument by itself: some exclude each other. */
function callsOf(name: string, { properties, required = [] }: Schema): readonly Values[] {
  const all = samples(properties);
  // project_id goes along wherever the tool takes it, even if the schema doesn't require it.
  const needed = ["project_id", ...required].filter((key) => key in all);
  const least = Object.fromEntries(needed.map((key) => [key, all[key]]));
  const single = Object.keys(all).map((key) => ({ [key]: all[key] }));
  // more is spread last, so it replaces a needed value of the same name. A tool with 5 arguments
  // gets 1 + 5 = 6 calls, and the entries of TOGETHER come on top, three of them for add_shape.
  return [all, ...[...single, ...(TOGETHER[name] ?? [])].map((more) => ({ ...least, ...more }))];
}

/** The arguments that aren't among those read, at any depth. */
function unread(
  { properties = {}, items }: Schema,
  read: ReadonlySet<Schema | undefined>,
  path = "",
): readonly string[] {
  // Items add nothing to the path, so a field in a list is told as entries.locale_code, without an
  // index.
  if (items) return unread(items, read, path);
  // An argument that was never read is reported by itself, without the fields inside it.
  return Object.entries(properties).flatMap(([key, schema]) =>
    read.has(schema) ? unread(schema, read, `${path}${key}.`) : [path + key],
  );
}

/** Answers every call, most with nothing. */
const answering = (answers: Values, usual?: unknown) =>
  new Proxy(answers, { get: (_, name) => async () => answers[name as string] ?? usual });

const succeeded = (value: unknown) => ({ ok: true, value });

beforeEach(async () => {
  // Tools that fail at the host have read their arguments before.
  vi.spyOn(console, "error").mockImplementation(() => {});
  const version = { platform: "IOS", appStoreState: "PREPARE_FOR_SUBMISSION" };
  const status = { isDemoMode: true };
  // The stores are objects with functions of their own, not functions of the host. App Store
  // Connect answers an empty success to whatever isn't listed here.
  const stores: Values = {
    googlePlay: answering({ status }),
    appStoreConnect: answering(
      {
        status,
        listAppStoreVersions: succeeded([{ id: "1", attributes: version }]),
        listLocalizations: succeeded([{ id: "1", attributes: { locale: "de-DE" } }]),
      },
      succeeded([]),
    ),
  };
  const canvas = new OffscreenCanvas(60, 40);
  // Some browsers refuse to encode an OffscreenCanvas that has no context yet. The context itself
  // isn't used.
  canvas.getContext("2d");
  const picture = await canvas.convertToBlob();
  const answers = answering({
    readProjectIndex: { projects: [Project.encode(project)] },
    readMcpFile: new Uint8Array(await picture.arrayBuffer()),
  });
  // stores has to come first: answers yields a function for every name and would hide them.
  const get = (_: unknown, name: string) => stores[name] ?? answers[name];
  vi.stubGlobal("host", new Proxy({}, { get }));
  vi.stubGlobal("queryLocalFonts", async () => []);
  // Closes the open document as well, so that no later test finds it.
  return () => {
    mcpApp.open = undefined;
    vi.unstubAllGlobals();
    vi.restoreAllMocks();
  };
});

const tools = MCPToolCatalog.tools().filter(({ name }) => !isJobTool(name));

test.each(tools)("$name reads each argument that it takes", async ({ name, inputSchema }) => {
  // A spy without an implementation of its own still calls the real method, so the tools read
  // their arguments as usual.
  const value = vi.spyOn(MCPArguments.prototype, "value");
  for (const args of callsOf(name, inputSchema)) {
    // Each call gets a new store, since a tool may change or delete what the next call names.
    const { store } = openDocument(document);
    mcpApp.open = { project, store, loader: createResourceLoader(project.id, async () => []) };
    await runMcpCall({ callId: "1", name, arguments: args });
  }
  // contexts and calls run parallel, so the reader at an index is the one that the call was made
  // on. Its declared schema turns the key into a schema object, which keeps equal names at
  // different depths apart where their schemas are separate objects.
  const readers = value.mock.contexts as readonly MCPArguments[];
  const read = new Set(value.mock.calls.map(([key], index) => readers[index]!.declared?.[key]));
  // Compared with an empty list and not by length, so a failure shows the paths that weren't read.
  expect(unread(inputSchema, read)).toEqual([]);
});
