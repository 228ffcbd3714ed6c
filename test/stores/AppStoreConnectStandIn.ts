/*
 * Plays App Store Connect for tests, with its records and received files held in memory. One port
 * answers API calls after checking their signed token, and also the public app lookup, which needs
 * none; a second port takes and serves picture files. Tests first call `start`, fill the store
 * through the `add` methods, and pass the addresses and credentials to the code under test. Both
 * the API calls and the test methods work on the same `resources` and `files`, so a test sees at
 * once what a client has changed.
 */
import { generateKeyPairSync, type KeyObject } from "node:crypto";
import { answerResources } from "./answerResources.ts";
import { alphaProblem } from "./appStoreConnectRules.ts";
import { isInForce, readToken } from "./readToken.ts";
import { ReceivedFiles } from "./ReceivedFiles.ts";
import { Refusal } from "./Refusal.ts";
import { type Reference, type Resource, Resources } from "./Resources.ts";
import { StandInServer, type StoreAnswer, type StoreRequest } from "./StandInServer.ts";

export interface AppIds {
  readonly appId: string;
  readonly versionId: string;
  /** The version's localizations, by language. */
  readonly localizations: Readonly<Record<string, string>>;
  readonly pageVersionId: string;
  readonly pageLocalizations: Readonly<Record<string, string>>;
}

/**
 * What a test compares after an upload, gathered from the record and the received file.
 */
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
  problemOf = alphaProblem;
  /** The right time, which this machine's clock may miss. */
  now = (): number => Date.now();
  /**
   * Filled by `start` as soon as the ports listen; there is no server to reach before that.
   */
  url = "";
  uploadUrl = "";

  readonly #publicKey: KeyObject;

  /**
   * Private because an instance is of use only once it listens, which takes an await; `start` does
   * both.
   */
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
    // Requests to this port go straight to the files and pass no token check, unlike those to the
    // first.
    store.uploadUrl = await store.listen((request) => store.files.answer(request));
    return store;
  }

  /** An app with a version and a product page to fill, each with texts in these languages. */
  addApp(name: string, languages: readonly string[] = ["en-US"], platform = "IOS"): AppIds {
    // Bound, because `add` is called on its own below and would otherwise lose its `this`.
    const add = this.resources.add.bind(this.resources);
    const appStoreState = "PREPARE_FOR_SUBMISSION";
    // "My Trips" becomes com.example.my-trips. Names that differ only in case get the same
    // identifier, and the lookup then finds just one of the apps.
    const bundleId = `com.example.${name.toLowerCase().replaceAll(" ", "-")}`;
    // The first language is the primary one, so the list should not be empty. The records that
    // follow refer to this one, which is why it is made first.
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
    // Adds one record per language and maps the language to its id: for "en-US" and "de" the
    // result has these two keys, each with the id of its own record.
    const localized = (type: string, relationships: Resource["relationships"]) =>
      Object.fromEntries(
        languages.map((locale) => [locale, add(type, { locale }, relationships).id]),
      );
    // Made for the store's sake alone; the ids of these texts are not handed back.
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

  /** Makes the version in preparation an update: an app's first one has no release notes. */
  addSoldVersion(appId: string, platform = "IOS"): void {
    // The id must be one that `addApp` returned, since the app's attributes are read below without
    // a check.
    const app = this.resources.find("apps", appId)!;
    const appStoreVersion = this.resources.add(
      "appStoreVersions",
      { versionString: "0.9", platform, appStoreState: "READY_FOR_SALE" },
      { app },
    );
    // The sold version gets its text in the primary language only, even if the app has more.
    const locale = app.attributes["primaryLocale"];
    this.resources.add("appStoreVersionLocalizations", { locale }, { appStoreVersion });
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
    // Added in the order of the object's keys. JavaScript moves keys that are whole numbers to the
    // front, so such names would not keep their place.
    for (const [fileName, bytes] of Object.entries(screenshots)) {
      const screenshot = this.resources.add(
        "appScreenshots",
        { fileName, fileSize: bytes.length, assetDeliveryState: { state: "UPLOAD_COMPLETE" } },
        { appScreenshotSet: set },
      );
      // The record comes first because its id is the key for the bytes; the checksum can be worked
      // out only after these are stored, and so is added last.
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
    return this.resources
      .ordered({ type: "appScreenshotSets", id: setId }, "appScreenshots")
      .map(({ id, attributes }) => ({
        id,
        fileName: String(attributes["fileName"]),
        md5: this.files.md5(id),
        state: (attributes["assetDeliveryState"] as { state: string }).state,
      }));
  }

  #answer(request: StoreRequest): StoreAnswer {
    const { url } = request;
    // Comes before the token check, because this search is public.
    if (url.pathname === "/lookup") return this.#lookUp(url);
    const token = readTokenOf(request, this.#publicKey);
    // A token that is missing or can't be read fails at the first comparison, so the later ones
    // may use it without asking again.
    const isAccepted =
      token?.header["alg"] === "ES256" &&
      token.header["kid"] === this.credentials.keyId &&
      token.claims["iss"] === this.credentials.issuerId &&
      token.claims["aud"] === "appstoreconnect-v1" &&
      isInForce(token, 1200, this.now());
    if (!isAccepted) {
      // Gives the store's own time, from which a caller with a wrong clock can work out how far it
      // is off. It is the same `now` that the token was judged by.
      const headers = { Date: new Date(this.now()).toUTCString() };
      return {
        ...new Refusal("NOT_AUTHORIZED", "Provide a properly signed token").answer,
        headers,
      };
    }

    return answerResources(this, request);
  }

  /** The public search for an app's icon. */
  #lookUp({ searchParams }: URL): StoreAnswer {
    const bundleId = searchParams.get("bundleId");
    const app = this.resources
      .ofType("apps")
      .find(({ attributes }) => attributes["bundleId"] === bundleId);
    // An unknown app is no error: the answer is 200 with an empty list.
    if (!app) return { status: 200, body: { resultCount: 0, results: [] } };
    // The bytes follow from the identifier, so a repeated lookup stores the same icon under the
    // same id, and a test can tell which app it belongs to.
    this.files.add(`icon-${app.id}`, Buffer.from(`icon of ${bundleId}`));
    const artworkUrl512 = `${this.uploadUrl}/image/icon-${app.id}/512.png`;
    return { status: 200, body: { resultCount: 1, results: [{ artworkUrl512 }] } };
  }
}

function readTokenOf({ headers }: StoreRequest, publicKey: KeyObject) {
  // Without the header there is no token to read and the result is undefined, which the caller
  // treats as not accepted.
  const token = headers.authorization?.replace(/^Bearer /, "");
  return token === undefined ? undefined : readToken(token, publicKey);
}
