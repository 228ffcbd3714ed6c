import { createHash, generateKeyPairSync, type KeyObject } from "node:crypto";
import { isInForce, readToken } from "./readToken.ts";
import { StandInServer, type StoreAnswer, type StoreRequest } from "./StandInServer.ts";

export interface ListedImage {
  readonly id: string;
  readonly fileName: string;
  readonly bytes: Buffer;
}

/** By language, then by image type. */
type Listings = Map<string, Map<string, readonly ListedImage[]>>;

interface Edit {
  readonly packageName: string;
  readonly listings: Listings;
}

const SCOPE = "https://www.googleapis.com/auth/androidpublisher";
const TOKEN_URI = "https://oauth2.googleapis.com/token";
const MOST_IMAGES = 8;

/** Google Play in memory: what an edit changes shows in `listings` once it is committed. */
export class GooglePlayStandIn extends StandInServer {
  /** The text of the service account's key file. */
  readonly keyFile: string;
  /** In seconds. */
  tokenLifetime = 3600;
  /** Some apps can't hold changes back from review. */
  refusesDrafts = false;
  /** How each edit was committed. */
  readonly commits: { readonly packageName: string; readonly sentForReview: boolean }[] = [];
  url = "";

  readonly #publicKey: KeyObject;
  readonly #apps = new Map<string, Listings>();
  readonly #edits = new Map<string, Edit>();
  /** Edits that a commit has overtaken. */
  readonly #staleEdits = new Set<string>();
  readonly #tokens = new Set<string>();
  #lastId = 0;

  private constructor() {
    super();
    const { privateKey, publicKey } = generateKeyPairSync("rsa", { modulusLength: 2048 });
    this.#publicKey = publicKey;
    this.keyFile = JSON.stringify({
      type: "service_account",
      client_email: "uploads@example.iam.gserviceaccount.com",
      private_key: privateKey.export({ type: "pkcs8", format: "pem" }),
      private_key_id: "key-1",
    });
  }

  static async start(): Promise<GooglePlayStandIn> {
    const store = new GooglePlayStandIn();
    store.url = await store.listen((request) => store.#answer(request));
    return store;
  }

  /** An app that the account may publish, with a listing in each language. */
  addApp(packageName: string, languages: readonly string[] = ["en-US"]): void {
    this.#apps.set(packageName, new Map(languages.map((language) => [language, new Map()])));
  }

  /** Shows an image, as an earlier upload left it. */
  addImage(packageName: string, language: string, type: string, fileName: string): void {
    const image = { id: this.#newId(), fileName, bytes: Buffer.from(fileName) };
    const images = [...this.images(packageName, language, type), image];
    this.#apps.get(packageName)?.get(language)?.set(type, images);
  }

  /** What the store shows. */
  images(packageName: string, language: string, type: string): readonly ListedImage[] {
    return this.#apps.get(packageName)?.get(language)?.get(type) ?? [];
  }

  get openEdits(): number {
    return this.#edits.size;
  }

  #answer(request: StoreRequest): StoreAnswer {
    if (request.url.pathname === "/token") return this.#signIn(request);
    const token = request.headers.authorization?.replace(/^Bearer /, "") ?? "";
    if (!this.#tokens.has(token)) return refused(401, "Invalid credentials", "UNAUTHENTICATED");

    const match =
      /^(\/upload)?\/androidpublisher\/v3\/applications\/([^/]+)\/edits(?:\/([^/:]+)(:commit)?(?:\/listings\/([^/]+)\/([^/]+))?)?$/.exec(
        request.url.pathname,
      );
    if (!match) return refused(404, "Not found", "NOT_FOUND");
    const [, upload, app = "", editId, commit, language, type] = match;
    const packageName = decodeURIComponent(app);
    const listings = this.#apps.get(packageName);
    if (!listings) return refused(404, `Package not found: ${packageName}.`, "NOT_FOUND");
    if (editId === undefined) return this.#openEdit(packageName, listings);

    if (this.#staleEdits.has(editId)) return refused(400, "This Edit has been deleted.");
    const edit = this.#edits.get(editId);
    if (edit?.packageName !== packageName) return refused(404, "Edit not found.", "NOT_FOUND");
    if (commit) return this.#commit(request, editId, edit);
    if (language === undefined || type === undefined) {
      this.#edits.delete(editId);
      return { status: 204 };
    }
    return this.#changeImages(
      request,
      edit,
      decodeURIComponent(language),
      type,
      upload !== undefined,
    );
  }

  #signIn({ body }: StoreRequest): StoreAnswer {
    const form = new URLSearchParams(body.toString());
    const token = readToken(form.get("assertion") ?? "", this.#publicKey);
    const isAccepted =
      form.get("grant_type") === "urn:ietf:params:oauth:grant-type:jwt-bearer" &&
      token?.header["alg"] === "RS256" &&
      token.claims["aud"] === TOKEN_URI &&
      token.claims["scope"] === SCOPE &&
      isInForce(token, 3600);
    if (!isAccepted) {
      return { status: 400, body: { error: "invalid_grant", error_description: "Invalid JWT" } };
    }
    const accessToken = `token-${this.#newId()}`;
    this.#tokens.add(accessToken);
    return { status: 200, body: { access_token: accessToken, expires_in: this.tokenLifetime } };
  }

  #openEdit(packageName: string, listings: Listings): StoreAnswer {
    const id = this.#newId();
    this.#edits.set(id, { packageName, listings: copyOf(listings) });
    return { status: 200, body: { id, expiryTimeSeconds: String(Date.now() / 1000 + 3600) } };
  }

  #commit({ url }: StoreRequest, id: string, { packageName, listings }: Edit): StoreAnswer {
    const isDraft = url.searchParams.get("changesNotSentForReview") === "true";
    if (isDraft && this.refusesDrafts) {
      return refused(
        400,
        "Changes are sent for review automatically. The query parameter changesNotSentForReview must not be set.",
      );
    }
    this.#apps.set(packageName, listings);
    this.commits.push({ packageName, sentForReview: !isDraft });
    for (const [other, edit] of this.#edits) {
      if (edit.packageName !== packageName) continue;
      this.#edits.delete(other);
      this.#staleEdits.add(other);
    }
    return { status: 200, body: { id } };
  }

  #changeImages(
    request: StoreRequest,
    { listings }: Edit,
    language: string,
    type: string,
    isUpload: boolean,
  ): StoreAnswer {
    const listing = listings.get(language);
    if (!listing) return refused(404, `No listing in ${language}.`, "NOT_FOUND");
    const images = listing.get(type) ?? [];
    if (request.method === "GET") {
      return { status: 200, body: images.length > 0 ? { images: images.map(shown) } : {} };
    }
    if (request.method === "DELETE") {
      listing.set(type, []);
      return { status: 200, body: { deleted: images.map(shown) } };
    }
    if (!isUpload) return refused(404, "Not found", "NOT_FOUND");
    const problem = imageProblem(request);
    if (problem !== undefined) return refused(400, problem);
    if (images.length >= MOST_IMAGES) return refused(403, "Too many images.");
    const image = { id: this.#newId(), fileName: fileNameOf(request), bytes: request.body };
    listing.set(type, [...images, image]);
    return { status: 200, body: { image: shown(image) } };
  }

  #newId(): string {
    this.#lastId += 1;
    return String(this.#lastId);
  }
}

function copyOf(listings: Listings): Listings {
  return new Map([...listings].map(([language, images]) => [language, new Map(images)]));
}

function shown({ id, bytes }: ListedImage): object {
  return { id, sha256: createHash("sha256").update(bytes).digest("hex") };
}

function imageProblem({ headers, body }: StoreRequest): string | undefined {
  if (headers["content-type"] !== "image/png") return "Media type is not supported.";
  if (body.toString("latin1", 1, 4) !== "PNG") return "The image can't be read.";
  const colourType = body[25];
  return colourType === 2 ? undefined : "The image has an alpha channel.";
}

/** The name in its full form where the upload has one. */
function fileNameOf({ headers }: StoreRequest): string {
  const disposition = headers["content-disposition"] ?? "";
  const full = /filename\*=UTF-8''([^;]+)/.exec(disposition)?.[1];
  if (full !== undefined) return decodeURIComponent(full);
  return (/filename="((?:[^"\\]|\\.)*)"/.exec(disposition)?.[1] ?? "").replace(/\\(.)/g, "$1");
}

function refused(code: number, message: string, status = "INVALID_ARGUMENT"): StoreAnswer {
  return { status: code, body: { error: { code, message, status } } };
}
