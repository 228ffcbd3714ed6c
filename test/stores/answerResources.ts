import {
  changeRules,
  creationRules,
  readRules,
  Refusal,
  type StoreState,
} from "./appStoreConnectRules.ts";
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
  readonly pageSize: number;
  readonly pageLinks: "absolute" | "relative" | "repeated" | "foreign";
}

/** Lists, makes, changes and removes records, as JSON:API names the ways to it. */
export function answerResources(store: ServedStore, request: StoreRequest): StoreAnswer {
  const { method, url } = request;
  const [, version, type = "", id, list, linked] = url.pathname.split("/").map(decodeURIComponent);
  if (version !== "v1" && version !== "v2") return refusal(404, "The path does not exist");
  try {
    if (type === "appAssetLibraryRefData") return { status: 200, body: referenceData };
    if (id === undefined) {
      if (method === "POST") return { status: 201, body: { data: create(store, request, type) } };
      return answerList(store, request, store.resources.ofType(type));
    }
    const resource = store.resources.find(type, id);
    if (!resource) return refusal(404, `There is no ${type} with id '${id}'`);
    if (list === "relationships") return answerLinkage(store, request, resource, linked ?? "");
    if (list === "assetLibrary") {
      const [library] = store.resources.childrenOf(resource, "appAssetLibraries");
      return { status: 200, body: { data: library && shown(library) } };
    }
    if (list !== undefined) {
      return answerList(
        store,
        request,
        store.resources.ordered(resource, LISTED_TYPES[list] ?? list),
      );
    }
    if (method === "DELETE") {
      store.resources.remove(resource);
      return { status: 204 };
    }
    if (method === "PATCH") change(store, request, resource);
    else readRules(store, resource);
    return { status: 200, body: { data: shown(resource) } };
  } catch (error) {
    if (error instanceof Refusal) return refusal(error.status, error.message);
    throw error;
  }
}

function create(store: ServedStore, request: StoreRequest, type: string): object {
  const { data } = JSON.parse(request.body.toString()) as { data: SentResource };
  if (data.type !== type) throw new Refusal(409, `${data.type} can't be created here`);
  const relationships = Object.fromEntries(
    Object.entries(data.relationships ?? {}).map(([name, { data: reference }]) => {
      const found = store.resources.find(reference.type, reference.id);
      if (!found) throw new Refusal(409, `${name} names no ${reference.type}`);
      return [name, found];
    }),
  );
  const rules = creationRules[type];
  if (!rules) throw new Refusal(403, `${type} can't be created`);
  const attributes = data.attributes ?? {};
  const added = rules(store, attributes, relationships);
  const resource = store.resources.add(
    type,
    { ...attributes, ...added?.attributes },
    relationships,
  );
  added?.created?.(resource);
  return shown(resource);
}

function change(store: ServedStore, request: StoreRequest, resource: Resource): void {
  const { data } = JSON.parse(request.body.toString()) as { data: SentResource };
  if (data.type !== resource.type || data.id !== resource.id) {
    throw new Refusal(409, "The body names another resource than the path");
  }
  const attributes = data.attributes ?? {};
  const rules = changeRules[resource.type];
  store.resources.change(resource, rules ? rules(store, resource, attributes) : attributes);
}

/** The order of a parent's records. */
function answerLinkage(
  store: ServedStore,
  { method, body }: StoreRequest,
  parent: Resource,
  type: string,
): StoreAnswer {
  const current = store.resources.ordered(parent, type).map(({ id }) => id);
  if (method === "GET") return { status: 200, body: { data: current.map((id) => ({ type, id })) } };
  const { data } = JSON.parse(body.toString()) as { data: readonly Reference[] };
  const order = data.map(({ id }) => id);
  if (order.toSorted().join() !== current.toSorted().join()) {
    return refusal(409, "The order must name each screenshot of the set once");
  }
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
  const size = Math.min(store.pageSize, Number(searchParams.get("limit") ?? 50));
  const start = Number(searchParams.get("cursor") ?? 0);
  const page = matching.slice(start, start + size);
  for (const resource of page) readRules(store, resource);

  const included: Resource[] = [];
  const names = searchParams.get("include")?.split(",") ?? [];
  const data = page.map((resource) => ({
    ...shown(resource),
    relationships: Object.fromEntries(
      names.map((name) => {
        const own = resource.relationships[name];
        const related = own ? [own] : store.resources.ordered(resource, name);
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
    body: { data, links, ...(names.length > 0 && { included: included.map(shown) }) },
  };
}

function pageLink(store: ServedStore, url: URL, path: string, cursor: number): string {
  if (store.pageLinks === "repeated") return path;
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

const referenceData = {
  data: [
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
  ],
};

/** The names that only the stand-in knows stay behind. */
function shown({ type, id, attributes }: Resource): object {
  const { order: _order, readsLeft: _readsLeft, ...known } = attributes;
  return { type, id, attributes: known };
}

/** "filter[state]=A,B": each filter names an attribute or what the record belongs to. */
function isWanted({ attributes, relationships }: Resource, query: URLSearchParams): boolean {
  return [...query].every(([key, value]) => {
    const name = /^filter\[(.+)\]$/.exec(key)?.[1];
    if (name === undefined) return true;
    return value.split(",").includes(String(relationships[name]?.id ?? attributes[name]));
  });
}

export function refusal(status: number, detail: string): StoreAnswer {
  const errors = [
    { status: String(status), code: "REFUSED", title: "The request was refused.", detail },
  ];
  return { status, body: { errors } };
}
