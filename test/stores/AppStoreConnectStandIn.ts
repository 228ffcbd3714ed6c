import { generateKeyPairSync, type KeyObject } from "node:crypto";
import { changeRules, creationRules, readRules, Refusal } from "./appStoreConnectRules.ts";
import { isInForce, readToken } from "./readToken.ts";
import { ReceivedFiles } from "./ReceivedFiles.ts";
import { type Reference, type Resource, Resources } from "./Resources.ts";
import { StandInServer, type StoreAnswer, type StoreRequest } from "./StandInServer.ts";

const REAL_ORIGIN = "https://api.appstoreconnect.apple.com";

/** Lists whose name isn't that of their records' type. */
const LISTED_TYPES: Readonly<Record<string, string>> = {
  appStoreVersionExperimentsV2: "appStoreVersionExperiments",
  items: "reviewSubmissionItems",
  images: "appAssetLibraryImages",
  placements: "appAssetLibraryPlacements",
};

export interface AppIds {
  readonly appId: string;
  readonly versionId: string;
  /** Of the version, by language. */
  readonly localizations: Readonly<Record<string, string>>;
  readonly pageVersionId: string;
  readonly pageLocalizations: Readonly<Record<string, string>>;
}

export interface ShownScreenshot {
  readonly id: string;
  readonly fileName: string;
  /** Undefined until all bytes are there. */
  readonly md5: string | undefined;
  readonly state: string;
}

/** App Store Connect in memory. Pictures arrive at a port of their own. */
export class AppStoreConnectStandIn extends StandInServer {
  readonly credentials: { issuerId: string; keyId: string; privateKeyPem: string };
  readonly resources = new Resources();
  readonly files = new ReceivedFiles();
  /** How often a committed picture is read before it is delivered. */
  readsUntilDelivered = 2;
  /** Longer lists go on at the next page. */
  pageSize = 200;
  /** How a page names the next one; "repeated" names itself. */
  pageLinks: "absolute" | "relative" | "repeated" | "foreign" = "absolute";
  url = "";
  uploadUrl = "";

  readonly #publicKey: KeyObject;

  private constructor() {
    super();
    const { privateKey, publicKey } = generateKeyPairSync("ec", { namedCurve: "P-256" });
    this.#publicKey = publicKey;
    this.credentials = {
      issuerId: "57246542-96fe-1a63-e053-0824d011072a",
      keyId: "2X9R4HXF34",
      privateKeyPem: privateKey.export({ type: "pkcs8", format: "pem" }) as string,
    };
  }

  static async start(): Promise<AppStoreConnectStandIn> {
    const store = new AppStoreConnectStandIn();
    store.url = await store.listen((request) => store.#answer(request));
    store.uploadUrl = await store.listen((request) => store.files.answer(request));
    return store;
  }

  /** An app with a version and a product page to fill, each with texts in these languages. */
  addApp(name: string, languages: readonly string[] = ["en-US"], platform = "IOS"): AppIds {
    const add = this.resources.add.bind(this.resources);
    const appStoreState = "PREPARE_FOR_SUBMISSION";
    const bundleId = `com.example.${name.toLowerCase().replaceAll(" ", "-")}`;
    const app = add("apps", { name, bundleId, sku: name, primaryLocale: languages[0] });
    const version = add(
      "appStoreVersions",
      { versionString: "1.0", platform, appStoreState, copyright: "2026 Example" },
      { app },
    );
    const info = add("appInfos", { state: appStoreState, appStoreState }, { app });
    const page = add("appCustomProductPages", { name: "Summer" }, { app });
    const pageVersion = add(
      "appCustomProductPageVersions",
      { version: "1", state: appStoreState },
      { appCustomProductPage: page },
    );
    add("appAssetLibraries", {}, { app });
    const localized = (type: string, relationships: Resource["relationships"]) =>
      Object.fromEntries(
        languages.map((locale) => [locale, add(type, { locale }, relationships).id]),
      );
    localized("appInfoLocalizations", { appInfo: info });
    return {
      appId: app.id,
      versionId: version.id,
      localizations: localized("appStoreVersionLocalizations", { appStoreVersion: version }),
      pageVersionId: pageVersion.id,
      pageLocalizations: localized("appCustomProductPageLocalizations", {
        appCustomProductPageVersion: pageVersion,
      }),
    };
  }

  /** A set with delivered screenshots, by their names; its id. */
  addScreenshotSet(
    parent: Reference,
    displayType: string,
    screenshots: Readonly<Record<string, Buffer>> = {},
  ): string {
    const set = this.resources.add(
      "appScreenshotSets",
      { screenshotDisplayType: displayType },
      { parent },
    );
    for (const [fileName, bytes] of Object.entries(screenshots)) {
      const screenshot = this.resources.add(
        "appScreenshots",
        { fileName, fileSize: bytes.length, assetDeliveryState: { state: "UPLOAD_COMPLETE" } },
        { appScreenshotSet: set },
      );
      this.files.add(screenshot.id, bytes);
      this.resources.change(screenshot, {
        sourceFileChecksum: this.files.md5(screenshot.id),
        readsLeft: 0,
      });
    }
    return set.id;
  }

  /** The screenshots of a set, in their order. */
  screenshots(setId: string): readonly ShownScreenshot[] {
    return this.ordered({ type: "appScreenshotSets", id: setId }, "appScreenshots").map(
      ({ id, attributes }) => ({
        id,
        fileName: String(attributes["fileName"]),
        md5: this.files.md5(id),
        state: (attributes["assetDeliveryState"] as { state: string }).state,
      }),
    );
  }

  /** A parent's records; those that were given an order, in that. */
  ordered(parent: Reference, type: string): Resource[] {
    const order = this.resources.find(parent.type, parent.id)?.attributes["order"] ?? [];
    const place = ({ id }: Resource): number => {
      const index = (order as readonly string[]).indexOf(id);
      return index === -1 ? Infinity : index;
    };
    const children = this.resources.childrenOf(parent, type);
    return children.toSorted((one, other) => (place(one) < place(other) ? -1 : 0));
  }

  #answer(request: StoreRequest): StoreAnswer {
    const { method, url } = request;
    if (url.pathname === "/lookup") return this.#lookUp(url);
    const token = readTokenOf(request, this.#publicKey);
    const isAccepted =
      token?.header["alg"] === "ES256" &&
      token.header["kid"] === this.credentials.keyId &&
      token.claims["iss"] === this.credentials.issuerId &&
      token.claims["aud"] === "appstoreconnect-v1" &&
      isInForce(token, 1200);
    if (!isAccepted) return refusal(401, "Authentication credentials are missing or invalid.");

    const [, version, type = "", id, list, linked] = url.pathname
      .split("/")
      .map(decodeURIComponent);
    if (version !== "v1" && version !== "v2") return refusal(404, "The path does not exist");
    try {
      if (type === "appAssetLibraryRefData") return { status: 200, body: referenceData };
      if (id === undefined) {
        if (method === "POST") return { status: 201, body: { data: this.#create(request, type) } };
        return this.#list(request, this.resources.ofType(type));
      }
      const resource = this.resources.find(type, id);
      if (!resource) return refusal(404, `There is no ${type} with id '${id}'`);
      if (list === "relationships") return this.#linkage(request, resource, linked ?? "");
      if (list === "assetLibrary") {
        const [library] = this.resources.childrenOf(resource, "appAssetLibraries");
        return { status: 200, body: { data: library && shown(library) } };
      }
      if (list !== undefined) {
        return this.#list(request, this.ordered(resource, LISTED_TYPES[list] ?? list));
      }
      if (method === "DELETE") {
        this.resources.remove(resource);
        return { status: 204 };
      }
      if (method === "PATCH") this.#change(request, resource);
      else readRules(this, resource);
      return { status: 200, body: { data: shown(resource) } };
    } catch (error) {
      if (error instanceof Refusal) return refusal(error.status, error.message);
      throw error;
    }
  }

  #create(request: StoreRequest, type: string): object {
    const { data } = JSON.parse(request.body.toString()) as { data: SentResource };
    if (data.type !== type) throw new Refusal(409, `${data.type} can't be created here`);
    const relationships = Object.fromEntries(
      Object.entries(data.relationships ?? {}).map(([name, { data: reference }]) => {
        const found = this.resources.find(reference.type, reference.id);
        if (!found) throw new Refusal(409, `${name} names no ${reference.type}`);
        return [name, found];
      }),
    );
    const rules = creationRules[type];
    if (!rules) throw new Refusal(403, `${type} can't be created`);
    const attributes = data.attributes ?? {};
    const added = rules(this, attributes, relationships);
    const resource = this.resources.add(
      type,
      { ...attributes, ...added?.attributes },
      relationships,
    );
    added?.created?.(resource);
    return shown(resource);
  }

  #change(request: StoreRequest, resource: Resource): void {
    const { data } = JSON.parse(request.body.toString()) as { data: SentResource };
    if (data.type !== resource.type || data.id !== resource.id) {
      throw new Refusal(409, "The body names another resource than the path");
    }
    const attributes = data.attributes ?? {};
    const rules = changeRules[resource.type];
    this.resources.change(resource, rules ? rules(this, resource, attributes) : attributes);
  }

  /** The order of a parent's records. */
  #linkage({ method, body }: StoreRequest, parent: Resource, type: string): StoreAnswer {
    const current = this.ordered(parent, type).map(({ id }) => id);
    if (method === "GET")
      return { status: 200, body: { data: current.map((id) => ({ type, id })) } };
    const { data } = JSON.parse(body.toString()) as { data: readonly Reference[] };
    const order = data.map(({ id }) => id);
    if (order.toSorted().join() !== current.toSorted().join()) {
      return refusal(409, "The order must name each screenshot of the set once");
    }
    this.resources.change(parent, { order });
    return { status: 204 };
  }

  #list({ path, url }: StoreRequest, all: readonly Resource[]): StoreAnswer {
    const { searchParams } = url;
    const matching = all.filter((resource) => isWanted(resource, searchParams));
    const size = Math.min(this.pageSize, Number(searchParams.get("limit") ?? 50));
    const start = Number(searchParams.get("cursor") ?? 0);
    const page = matching.slice(start, start + size);
    for (const resource of page) readRules(this, resource);

    const included: Resource[] = [];
    const names = searchParams.get("include")?.split(",") ?? [];
    const data = page.map((resource) => ({
      ...shown(resource),
      relationships: Object.fromEntries(
        names.map((name) => {
          const own = resource.relationships[name];
          const related = own ? [own] : this.ordered(resource, name);
          included.push(...related.flatMap(({ type, id }) => this.resources.find(type, id) ?? []));
          const references = related.map(({ type, id }) => ({ type, id }));
          // Names of one record are singular.
          return [name, { data: name.endsWith("s") ? references : (references[0] ?? null) }];
        }),
      ),
    }));
    const hasMore = start + size < matching.length;
    const links = { self: path, ...(hasMore && { next: this.#pageLink(url, path, start + size) }) };
    return {
      status: 200,
      body: { data, links, ...(names.length > 0 && { included: included.map(shown) }) },
    };
  }

  #pageLink(url: URL, path: string, cursor: number): string {
    if (this.pageLinks === "repeated") return path;
    const next = new URL(url);
    next.searchParams.set("cursor", String(cursor));
    const relative = next.pathname + next.search;
    if (this.pageLinks === "relative") return relative;
    return (this.pageLinks === "foreign" ? "https://elsewhere.example" : REAL_ORIGIN) + relative;
  }

  /** The public search for an app's icon. */
  #lookUp({ searchParams }: URL): StoreAnswer {
    const bundleId = searchParams.get("bundleId");
    const app = this.resources
      .ofType("apps")
      .find(({ attributes }) => attributes["bundleId"] === bundleId);
    if (!app) return { status: 200, body: { resultCount: 0, results: [] } };
    this.files.add(`icon-${app.id}`, Buffer.from(`icon of ${bundleId}`));
    const artworkUrl512 = `${this.uploadUrl}/image/icon-${app.id}/512.png`;
    return { status: 200, body: { resultCount: 1, results: [{ artworkUrl512 }] } };
  }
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

function readTokenOf({ headers }: StoreRequest, publicKey: KeyObject) {
  const token = headers.authorization?.replace(/^Bearer /, "");
  return token === undefined ? undefined : readToken(token, publicKey);
}

function refusal(status: number, detail: string): StoreAnswer {
  const errors = [
    { status: String(status), code: "REFUSED", title: "The request was refused.", detail },
  ];
  return { status, body: { errors } };
}
