/*
 * Plays Google Play's publishing API for tests. A client trades a signed assertion for an access
 * token, opens an edit, changes pictures in it and commits; only the commit makes the changes show
 * in the store. Opening an edit copies the app's map of listings, and changes replace entries in
 * that copy, so an abandoned edit leaves the store untouched. One edit per app is open at a time,
 * because opening or committing one ends the others. Tests set up apps and pictures directly and
 * steer refusals and reviews through public fields.
 */
import { createHash, generateKeyPairSync } from "node:crypto";
import { pictureProblem } from "./playPictureRules.ts";
import { isInForce, readToken } from "./readToken.ts";
import { StandInServer, type StoreAnswer, type StoreRequest } from "./StandInServer.ts";

export interface ListedImage {
  readonly id: string;
  readonly fileName: string;
  readonly bytes: Buffer;
}

/**
 * Treated as unchangeable: a change puts a new listing into the map. That is why copying the map
 * alone is enough to keep an edit apart from the store.
 */
interface Listing {
  readonly title: string;
  /** The pictures by image type. */
  readonly images: ReadonlyMap<string, readonly ListedImage[]>;
}

/** The listings by language. */
type Listings = Map<string, Listing>;

interface Edit {
  readonly id: string;
  readonly packageName: string;
  readonly listings: Listings;
}

const SCOPE = "https://www.googleapis.com/auth/androidpublisher";
const TOKEN_URI = "https://oauth2.googleapis.com/token";
const MOST_IMAGES = 8;

const EDITS = "/androidpublisher/v3/applications/([^/]+)/edits";
/**
 * The id stops at a colon, so that ":commit" after it is left for the route that asks for it.
 */
const EDIT = `${EDITS}/([^/:]+)`;
/**
 * Its groups are the app, the edit, the language and the image type; the handlers get their
 * arguments in this order.
 */
const IMAGES = `${EDIT}/listings/([^/]+)/([^/]+)`;

/** The service account's keys. Every stand-in has the same: new ones take long to find. */
const { privateKey, publicKey } = generateKeyPairSync("rsa", { modulusLength: 2048 });

/** Google Play in memory: what an edit changes shows in `images` once it is committed. */
export class GooglePlayStandIn extends StandInServer {
  /** The text of the service account's key file. */
  readonly keyFile = JSON.stringify({
    type: "service_account",
    client_email: "uploads@example.iam.gserviceaccount.com",
    private_key: privateKey.export({ type: "pkcs8", format: "pem" }),
    private_key_id: "key-1",
  });
  /** The seconds for which a token is good. */
  tokenLifetime = 3600;
  /** Whether the app's changes go to review: as each commit asks, or else only the one way. */
  sendsToReview: "asAsked" | "always" | "never" = "asAsked";
  /** Whether a review of the app runs, be it of an update. */
  hasRunningReview = false;
  cancelledReviews = 0;
  /** How each edit was committed. */
  readonly commits: { readonly packageName: string; readonly sentForReview: boolean }[] = [];
  /** The right time, which this machine's clock may miss. */
  now = (): number => Date.now();
  url = "";

  /**
   * What is published. Uncommitted changes are in `#edits`, never here.
   */
  readonly #apps = new Map<string, Listings>();
  readonly #edits = new Map<string, Edit>();
  /** Edits that were committed, deleted or overtaken. */
  readonly #endedEdits = new Set<string>();
  /**
   * A token stays in here until `endSessions`; `tokenLifetime` is only told to the client.
   */
  readonly #tokens = new Set<string>();
  #lastId = 0;

  static async start(): Promise<GooglePlayStandIn> {
    const store = new GooglePlayStandIn();
    store.url = await store.listen((request) => store.#answer(request));
    return store;
  }

  /** An app that the account may publish, with a listing in each language. */
  addApp(packageName: string, languages: readonly string[] = ["en-US"], title = "Notes"): void {
    // The languages share this one object at first. Nothing alters it in place, so a picture for
    // one language doesn't appear in another.
    const listing = { title, images: new Map() };
    this.#apps.set(packageName, new Map(languages.map((language) => [language, listing])));
  }

  /** Shows an image, as an earlier upload left it. */
  addImage(packageName: string, language: string, type: string, fileName: string): void {
    // The bytes are the file name itself, which makes the checksum predictable for a test.
    const image = { id: this.#newId(), fileName, bytes: Buffer.from(fileName) };
    // Added behind those already shown. An edit that is open at this time has its own copy and
    // doesn't see the picture.
    const images = [...this.images(packageName, language, type), image];
    setImages(this.#apps.get(packageName), language, type, images);
  }

  /** Another program of the account opens an edit. */
  openEditElsewhere(packageName: string): void {
    // Ends the edit that the code under test has open, whose next call is then refused with 400.
    this.#openEdit(packageName);
  }

  /** What the store shows. */
  images(packageName: string, language: string, type: string): readonly ListedImage[] {
    return this.#apps.get(packageName)?.get(language)?.images.get(type) ?? [];
  }

  /** No token is good any more. */
  endSessions(): void {
    // Requests with an earlier token get 401 from now on, until the client signs in again. Open
    // edits stay.
    this.#tokens.clear();
  }

  get openEdits(): number {
    return this.#edits.size;
  }

  /**
   * Tried from top to bottom, and both path and method must fit. Handlers wrapped in `#inEdit` run
   * only with an edit that is still open.
   */
  readonly #routes: readonly (readonly [string, string, Answer])[] = [
    ["POST", EDITS, (_, packageName) => this.#openEdit(packageName)],
    ["GET", EDIT, this.#inEdit(({ id }) => ({ status: 200, body: { id } }))],
    ["DELETE", EDIT, this.#inEdit((edit) => this.#end(edit, { status: 204 }))],
    ["POST", `${EDIT}:commit`, this.#inEdit((edit, request) => this.#commit(edit, request))],
    ["GET", `${EDIT}/listings`, this.#inEdit(allListings)],
    ["GET", IMAGES, this.#inEdit(listImages)],
    ["DELETE", IMAGES, this.#inEdit(deleteImages)],
    ["POST", `/upload${IMAGES}`, this.#inEdit((...upload) => this.#addImage(...upload))],
  ];

  #answer(request: StoreRequest): StoreAnswer {
    // Must come before the token check, as this is where a client gets its token.
    if (request.url.pathname === "/token") return this.#signIn(request);
    const token = request.headers.authorization?.replace(/^Bearer /, "") ?? "";
    if (!this.#tokens.has(token)) return refused(401, "Invalid credentials", "UNAUTHENTICATED");
    for (const [method, path, answer] of this.#routes) {
      // Anchored at both ends; otherwise the path of an edit would also match the longer paths
      // below it.
      const match = new RegExp(`^${path}$`).exec(request.url.pathname);
      if (match && method === request.method) {
        // Decoded after the split, so an escaped slash in a name can't shift the parts.
        const [packageName = "", ...parts] = match.slice(1).map(decodeURIComponent);
        return answer(request, packageName, ...parts);
      }
    }
    return refused(404, "Not found", "NOT_FOUND");
  }

  #inEdit(
    answer: (edit: Edit, request: StoreRequest, language: string, type: string) => StoreAnswer,
  ): Answer {
    return (request, packageName, editId = "", language = "", type = "") => {
      // Asked first, because an ended edit is gone from `#edits` too and would otherwise pass for
      // one that never existed: 400 here, 404 below.
      if (this.#endedEdits.has(editId)) return refused(400, "This Edit has been deleted.");
      const edit = this.#edits.get(editId);
      // Covers both an unknown id, where the left side is undefined, and an edit that belongs to
      // another app.
      if (edit?.packageName !== packageName) return refused(404, "Edit not found.", "NOT_FOUND");
      return answer(edit, request, language, type);
    };
  }

  #signIn({ body }: StoreRequest): StoreAnswer {
    const form = new URLSearchParams(body.toString());
    const token = readToken(form.get("assertion") ?? "", publicKey);
    // The assertion has to pass in full: the grant type, the algorithm, the audience, the scope
    // and its time. An unreadable one stops at the algorithm.
    const isAccepted =
      form.get("grant_type") === "urn:ietf:params:oauth:grant-type:jwt-bearer" &&
      token?.header["alg"] === "RS256" &&
      token.claims["aud"] === TOKEN_URI &&
      token.claims["scope"] === SCOPE &&
      isInForce(token, 3600, this.now());
    if (!isAccepted) {
      // Tells the client the store's time, by which it can correct its own before it signs again.
      const headers = { Date: new Date(this.now()).toUTCString() };
      const body = { error: "invalid_grant", error_description: "Invalid JWT" };
      return { status: 400, body, headers };
    }
    const accessToken = `token-${this.#newId()}`;
    this.#tokens.add(accessToken);
    return { status: 200, body: { access_token: accessToken, expires_in: this.tokenLifetime } };
  }

  /** The account's other edits of the app end with it. */
  #openEdit(packageName: string): StoreAnswer {
    const listings = this.#apps.get(packageName);
    if (!listings) return refused(404, `Package not found: ${packageName}.`, "NOT_FOUND");
    // Done after the app is known to exist, so a request for an unknown package ends nothing.
    this.#endEditsOf(packageName);
    const id = this.#newId();
    // The map is copied, the listings in it are not; `setImages` replaces them rather than
    // changing them.
    this.#edits.set(id, { id, packageName, listings: new Map(listings) });
    return { status: 200, body: { id, expiryTimeSeconds: String(Date.now() / 1000 + 3600) } };
  }

  #commit(edit: Edit, { url }: StoreRequest): StoreAnswer {
    const { packageName, listings } = edit;
    // Only the exact text "true" holds the changes back; a missing parameter asks for a review.
    const isHeldBack = url.searchParams.get("changesNotSentForReview") === "true";
    if (isHeldBack && this.sendsToReview === "always") {
      return refused(
        400,
        "Changes are sent for review automatically. The query parameter changesNotSentForReview must not be set.",
      );
    }
    if (!isHeldBack && this.sendsToReview === "never") {
      return refused(
        400,
        "Changes cannot be sent for review automatically. Please set the query parameter changesNotSentForReview to true. Once committed, the changes in this edit can be sent for review from the Google Play Console UI.",
      );
    }
    // All refusals come before the first change, so a refused commit leaves the edit open and the
    // client can try again with other parameters.
    const untitled = [...listings].find(([, { title }]) => title === "");
    if (untitled) {
      return refused(403, `This app has no title set for ${untitled[0]}.`, "PERMISSION_DENIED");
    }
    if (!isHeldBack) {
      const behavior = url.searchParams.get("changesInReviewBehavior");
      // The client can ask to be refused rather than cut off a running review. Without that wish,
      // a running review is counted as cancelled and the new one takes its place.
      if (this.hasRunningReview && behavior === "ERROR_IF_IN_REVIEW") {
        return refused(400, "There are changes already in review.", "FAILED_PRECONDITION");
      }
      // Another one begins, with all changes.
      if (this.hasRunningReview) this.cancelledReviews += 1;
      // Reached only by commits that go to review; one that is held back leaves a running review
      // alone.
      this.hasRunningReview = true;
    }
    // The edit's own map becomes the published one. This is sound because the edit ends right
    // after, so no later request can change the map through it.
    this.#apps.set(packageName, listings);
    this.commits.push({ packageName, sentForReview: !isHeldBack });
    this.#endEditsOf(packageName);
    return { status: 200, body: { id: edit.id } };
  }

  /** A language without a listing takes a picture as any other does, and keeps nothing of it. */
  #addImage(
    { listings }: Edit,
    request: StoreRequest,
    language: string,
    type: string,
  ): StoreAnswer {
    const problem = pictureProblem(request, type);
    if (problem !== undefined) return refused(400, problem);
    const images = imagesOf(listings, language, type);
    // With eight pictures there the ninth is refused, and the edit keeps the eight.
    if (images.length >= MOST_IMAGES) return refused(403, "Too many images.");
    const image = { id: this.#newId(), fileName: fileNameOf(request), bytes: request.body };
    setImages(listings, language, type, [...images, image]);
    // The answer carries the checksum of the bytes that arrived, which the client can compare with
    // its own.
    return { status: 200, body: { image: shown(image) } };
  }

  #endEditsOf(packageName: string): void {
    // `#end` deletes from the map during the loop, which a JavaScript Map allows: the remaining
    // entries are still visited.
    for (const edit of this.#edits.values()) {
      if (edit.packageName === packageName) this.#end(edit);
    }
  }

  #end({ id }: Edit, answer: StoreAnswer = { status: 204 }): StoreAnswer {
    this.#edits.delete(id);
    // Remembered so that a late request learns that its edit has ended.
    this.#endedEdits.add(id);
    return answer;
  }

  #newId(): string {
    // Edits, pictures and tokens draw from the same counter, so their numbers don't repeat but
    // have gaps within one kind.
    this.#lastId += 1;
    return String(this.#lastId);
  }
}

type Answer = (request: StoreRequest, packageName: string, ...parts: string[]) => StoreAnswer;

function allListings({ listings }: Edit): StoreAnswer {
  const shownListings = [...listings].map(([language, { title }]) => ({ language, title }));
  return { status: 200, body: { listings: shownListings } };
}

function listImages(
  { listings }: Edit,
  _: StoreRequest,
  language: string,
  type: string,
): StoreAnswer {
  const images = imagesOf(listings, language, type);
  // The field is left out when there are no pictures, so a client must cope with an answer without
  // `images`.
  return { status: 200, body: images.length > 0 ? { images: images.map(shown) } : {} };
}

function deleteImages(
  { listings }: Edit,
  _: StoreRequest,
  language: string,
  type: string,
): StoreAnswer {
  // Read before the deletion, since the answer names what was deleted.
  const images = imagesOf(listings, language, type);
  setImages(listings, language, type, []);
  return { status: 200, body: images.length > 0 ? { deleted: images.map(shown) } : {} };
}

function imagesOf(listings: Listings, language: string, type: string): readonly ListedImage[] {
  return listings.get(language)?.images.get(type) ?? [];
}

function setImages(
  listings: Listings | undefined,
  language: string,
  type: string,
  images: readonly ListedImage[],
): void {
  const listing = listings?.get(language);
  // An unknown app or language is passed over in silence; no listing is made for it.
  if (!listing) return;
  // Both the map of pictures and the listing are made anew. Changing them in place would reach the
  // published listing from within an edit, as the two share these objects.
  listings?.set(language, { ...listing, images: new Map(listing.images).set(type, images) });
}

function shown({ id, bytes }: ListedImage): object {
  return { id, sha256: createHash("sha256").update(bytes).digest("hex") };
}

/** The name in its full form where the upload has one. */
function fileNameOf({ headers }: StoreRequest): string {
  const disposition = headers["content-disposition"] ?? "";
  // With filename*=UTF-8''%C3%BC.png the name is "ü.png", even if a plain filename stands beside
  // it.
  const full = /filename\*=UTF-8''([^;]+)/.exec(disposition)?.[1];
  if (full !== undefined) return decodeURIComponent(full);
  // The quoted form may hold escaped quotes: "a\"b.png" becomes a"b.png. Without either form, the
  // name is empty.
  return (/filename="((?:[^"\\]|\\.)*)"/.exec(disposition)?.[1] ?? "").replace(/\\(.)/g, "$1");
}

function refused(code: number, message: string, status = "INVALID_ARGUMENT"): StoreAnswer {
  // The code is given twice, as the HTTP status and within the body, so clients may read either.
  return { status: code, body: { error: { code, message, status } } };
}
