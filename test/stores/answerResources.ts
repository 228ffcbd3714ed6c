/*
 * Plays the App Store Connect API over records held in memory: the path picks a record, a list or
 * an order, and the result is a JSON:API body. Version and query are checked first, then the work
 * goes to creation, change, removal, linkage or listing, which share one ServedStore and alter its
 * resources in place. RECORD_FORMS tells what a type may hold, the rule functions what applies to
 * it beyond that. A step that throws a Refusal ends the request with an error answer and undoes
 * nothing, so checks belong before the first write.
 */
import { RECORD_FORMS } from "./appStoreConnectForms.ts";
import {
  changeRules,
  checkAttributes,
  creationRules,
  readRules,
  requireOpen,
  type StoreState,
} from "./appStoreConnectRules.ts";
import { Refusal } from "./Refusal.ts";
import type { Reference, Resource } from "./Resources.ts";
import type { StoreAnswer, StoreRequest } from "./StandInServer.ts";

const REAL_ORIGIN = "https://api.appstoreconnect.apple.com";

/** Lists whose name isn't that of their records' type. */
const LISTED_TYPES: Readonly<Record<string, string>> = {
  appStoreVersionExperimentsV2: "appStoreVersionExperiments",
  items: "reviewSubmissionItems",
  images: "appAssetLibraryImages",
  placements: "appAssetLibraryPlacements",
};

export interface ServedStore extends StoreState {
  /**
   * The most records on one page, whatever the request asks for: with 2 here, limit=200 still
   * gives pages of 2.
   */
  readonly pageSize: number;
  /**
   * The form of the link to the next page: on the real API's origin, as path and query only, the
   * same page again, or on another host.
   */
  readonly pageLinks: "absolute" | "relative" | "repeated" | "foreign";
}

/** Lists, makes, changes and removes records, as JSON:API names the ways to it. */
export function answerResources(store: ServedStore, request: StoreRequest): StoreAnswer {
  const { method, url } = request;
  // "/v1/appScreenshotSets/7/relationships/appScreenshots" gives the type appScreenshotSets, the
  // id "7", the list "relationships" and the linked type appScreenshots. The leading slash makes
  // the first piece empty, hence the skipped place.
  const [, version, type = "", id, list, linked] = url.pathname.split("/").map(decodeURIComponent);
  try {
    if (version !== "v1" && version !== "v2")
      throw new Refusal("NOT_FOUND", "There is no such path");
    checkQuery(url);
    const answer = (data: unknown, status = 200): StoreAnswer => ({
      status,
      body: { data, links: { self: request.path } },
    });
    if (type === "appAssetLibraryRefData") return answer(referenceData);
    if (id === undefined) {
      if (method === "POST") return answer(create(store, request, type), 201);
      return answerList(store, request, store.resources.ofType(type));
    }
    const resource = store.resources.find(type, id);
    if (!resource) throw new Refusal("NOT_FOUND", `There is no ${type} with id '${id}'`);
    if (list === "relationships") return answerLinkage(store, request, resource, linked ?? "");
    if (list === "assetLibrary") {
      // A single record and not a list, so the first child stands for the library.
      const [library] = store.resources.childrenOf(resource, "appAssetLibraries");
      return answer(library && shown(library, url));
    }
    // A name without an entry in LISTED_TYPES is taken as the type itself. One that no child has
    // gives an empty list, not a 404.
    if (list !== undefined) {
      return answerList(
        store,
        request,
        store.resources.ordered(resource, LISTED_TYPES[list] ?? list),
      );
    }
    if (method === "DELETE") {
      remove(store, resource);
      return { status: 204 };
    }
    if (method === "PATCH") change(store, request, resource);
    else readRules(store, resource);
    return answer(shown(resource, url));
  } catch (error) {
    if (error instanceof Refusal) return error.answer;
    throw error;
  }
}

function create(store: ServedStore, request: StoreRequest, type: string): object {
  const { data } = JSON.parse(request.body.toString()) as { data: SentResource };
  if (data.type !== type) throw new Refusal("ENTITY_ERROR.ATTRIBUTE.INVALID", data.type);
  const relationships = Object.fromEntries(
    Object.entries(data.relationships ?? {}).map(([name, { data: reference }]) => {
      // The record found takes the place of the bare reference, so the rules get each parent with
      // its attributes.
      const found = store.resources.find(reference.type, reference.id);
      if (!found) throw new Refusal("ENTITY_ERROR.RELATIONSHIP.INVALID", name);
      return [name, found];
    }),
  );
  const rules = creationRules[type];
  if (!rules) throw new Refusal("FORBIDDEN_ERROR", `${type} can't be created`);
  const attributes = data.attributes ?? {};
  checkAttributes(type, RECORD_FORMS[type]?.created, attributes);
  // Both an absent name and an explicit null count as missing; 0, false and an empty text count as
  // given.
  const missing = RECORD_FORMS[type]?.required?.find((name) => attributes[name] == null);
  if (missing !== undefined) {
    throw new Refusal(
      "ENTITY_ERROR.ATTRIBUTE.REQUIRED",
      `You must provide a value for '${missing}'`,
    );
  }
  for (const parent of Object.values(relationships)) requireOpen(store, parent);
  // Runs before the record is added, so a Refusal thrown here leaves no new record behind.
  const added = rules(store, attributes, relationships);
  // Attributes from the rules are spread last and win over sent ones of the same name.
  const resource = store.resources.add(
    type,
    { ...attributes, ...added?.attributes },
    relationships,
  );
  // Needs the finished record, as `add` gives out the id. It comes before `shown`, so attributes
  // it changes are in the answer.
  added?.created?.(resource);
  return shown(resource, request.url);
}

function change(store: ServedStore, request: StoreRequest, resource: Resource): void {
  const { data } = JSON.parse(request.body.toString()) as { data: SentResource };
  if (data.type !== resource.type || data.id !== resource.id) {
    throw new Refusal("ENTITY_ERROR.ATTRIBUTE.INVALID", "The body names another resource");
  }
  const attributes = data.attributes ?? {};
  // The sole-attribute test below compares all sent names at once: promotionalText together with
  // description needs an open record, and so does a body without attributes.
  checkAttributes(resource.type, RECORD_FORMS[resource.type]?.changed, attributes);
  // The one text that may change at any time.
  if (Object.keys(attributes).join() !== "promotionalText") requireOpen(store, resource);
  // What the rules return is merged in place of the sent attributes. Attributes that the result
  // doesn't name keep their values.
  const rules = changeRules[resource.type];
  store.resources.change(resource, rules ? rules(store, resource, attributes) : attributes);
}

function remove(store: ServedStore, resource: Resource): void {
  requireOpen(store, resource);
  // Removing a record also removes its children, so without this check an image would take its
  // placements with it.
  const isPlaced =
    resource.type === "appAssetLibraryImages" &&
    store.resources.childrenOf(resource, "appAssetLibraryPlacements").length > 0;
  if (isPlaced) throw new Refusal("STATE_ERROR", "The asset has placements");
  store.resources.remove(resource);
}

/** The order of a parent's records. */
function answerLinkage(
  store: ServedStore,
  { method, path, body }: StoreRequest,
  parent: Resource,
  type: string,
): StoreAnswer {
  const current = store.resources.ordered(parent, type).map(({ id }) => id);
  if (method === "GET") {
    return {
      status: 200,
      body: { data: current.map((id) => ({ type, id })), links: { self: path } },
    };
  }
  const { data } = JSON.parse(body.toString()) as { data: readonly Reference[] };
  const order = data.map(({ id }) => id);
  // Both sides are sorted, so only the set of ids counts: for the records 3 and 4, "4,3" passes,
  // while "3,3", "3" and "3,4,5" are refused.
  if (order.toSorted().join() !== current.toSorted().join()) {
    throw new Refusal(
      "ENTITY_ERROR.RELATIONSHIP.INVALID",
      "The order must name each screenshot of the set once",
    );
  }
  requireOpen(store, parent);
  // Kept as an attribute of the parent, where `ordered` looks for it. Children added later aren't
  // in it and come last.
  store.resources.change(parent, { order });
  return { status: 204 };
}

function answerList(
  store: ServedStore,
  { path, url }: StoreRequest,
  all: readonly Resource[],
): StoreAnswer {
  const { searchParams } = url;
  const matching = all.filter((resource) => isWanted(resource, searchParams));
  // Without a limit the request counts as asking for 50.
  const size = Math.min(store.pageSize, Number(searchParams.get("limit") ?? 50));
  // The cursor is an offset into the filtered records. Of 5 records in pages of 2, cursor 2 gives
  // the third and fourth and a link with cursor 4; that page holds the fifth and has no link, as 4
  // + 2 isn't below 5.
  const start = Number(searchParams.get("cursor") ?? 0);
  const page = matching.slice(start, start + size);
  // Applies to the records of this page only, after the filter and before they are shown.
  for (const resource of page) readRules(store, resource);

  const included: Resource[] = [];
  const names = searchParams.get("include")?.split(",") ?? [];
  const data = page.map((resource) => ({
    ...shown(resource, url),
    relationships: Object.fromEntries(
      names.map((name) => {
        // A name among the record's own relationships leads up to one parent; any other name is
        // taken as the type of its children.
        const own = resource.relationships[name];
        const related = own ? [own] : store.resources.ordered(resource, name);
        // Looked up anew because a relationship is typed as a mere reference, while `included`
        // needs the attributes. One that isn't found adds nothing.
        included.push(...related.flatMap(({ type, id }) => store.resources.find(type, id) ?? []));
        const references = related.map(({ type, id }) => ({ type, id }));
        // Names of one record are singular.
        return [name, { data: name.endsWith("s") ? references : (references[0] ?? null) }];
      }),
    ),
  }));
  const hasMore = start + size < matching.length;
  const links = { self: path, ...(hasMore && { next: pageLink(store, url, path, start + size) }) };
  return {
    status: 200,
    body: {
      data,
      links,
      ...(names.length > 0 && { included: included.map((each) => shown(each, url)) }),
    },
  };
}

function pageLink(store: ServedStore, url: URL, path: string, cursor: number): string {
  if (store.pageLinks === "repeated") return path;
  // Works on a copy, since the journal keeps the request's own URL. Setting the cursor replaces an
  // earlier one and leaves filters, fields and limit as they were.
  const next = new URL(url);
  next.searchParams.set("cursor", String(cursor));
  const relative = next.pathname + next.search;
  if (store.pageLinks === "relative") return relative;
  return (store.pageLinks === "foreign" ? "https://elsewhere.example" : REAL_ORIGIN) + relative;
}

interface SentResource extends Reference {
  readonly attributes?: Readonly<Record<string, unknown>>;
  readonly relationships?: Readonly<Record<string, { readonly data: Reference }>>;
}

const referenceData = [
  {
    type: "appAssetLibraryRefData",
    id: "1",
    attributes: {
      placementTypes: [
        {
          placementTypeId: "PRODUCT_PAGE_HEADER_ASSET",
          specMappings: [{ placementGroupId: "HEADER_GROUP" }, { placementGroupId: "OTHER" }],
        },
        { placementTypeId: "APP_STORE_SEARCH_RESULTS_ASSET" },
      ],
    },
  },
];

/** What the request asks for of the record; without a wish, all that the documentation names. */
function shown({ type, id, attributes }: Resource, { searchParams }: URL): object {
  const wanted = searchParams.get(`fields[${type}]`)?.split(",");
  const names = RECORD_FORMS[type]!.attributes.filter((name) => wanted?.includes(name) ?? true);
  // A gap becomes null, because JSON would drop a key whose value is undefined.
  const values = names.map((name) => [name, attributes[name] ?? null] as const);
  return { type, id, attributes: Object.fromEntries(values) };
}

/** The fields must exist. "limit" counts the records themselves, "limit[name]" what is included of each. */
function checkQuery({ searchParams }: URL): void {
  for (const [name, value] of searchParams) {
    // Any other parameter gives an empty type and skips the field check. For a type without a
    // form, the first field named is refused.
    const type = /^fields\[(.+)\]$/.exec(name)?.[1] ?? "";
    const unknown = value
      .split(",")
      .find((field) => !RECORD_FORMS[type]?.attributes.includes(field));
    if (type !== "" && unknown !== undefined) {
      throw new Refusal("PARAMETER_ERROR.INVALID", `'${unknown}' is not a valid field name`);
    }
    if (!name.startsWith("limit")) continue;
    // limit=200 passes and limit=201 is refused, as is limit[appScreenshots]=51.
    const most = name === "limit" ? 200 : 50;
    if (Number(value) > most) {
      throw new Refusal("PARAMETER_ERROR.INVALID", `'${name}' can be at most ${most}`);
    }
  }
}

/** "filter[state]=A,B": each filter names an attribute or what the record belongs to. */
function isWanted({ attributes, relationships }: Resource, query: URLSearchParams): boolean {
  // Several filters must all hold, while one of the values within a filter is enough.
  return [...query].every(([key, value]) => {
    const name = /^filter\[(.+)\]$/.exec(key)?.[1];
    if (name === undefined) return true;
    // A relationship goes before an attribute of the same name and is compared by its id. Values
    // are compared as text, so a boolean true matches "true".
    return value.split(",").includes(String(relationships[name]?.id ?? attributes[name]));
  });
}
