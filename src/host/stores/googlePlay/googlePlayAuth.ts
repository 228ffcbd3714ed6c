import { createPrivateKey, sign } from "node:crypto";
import { isJsonRecord, type JsonRecord, type JsonValue } from "#domain/core/json.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import { GOOGLE_PLAY, StoreCallError } from "#domain/store/StoreCallError.ts";
import { createStoreClock, type StoreClock } from "../createStoreClock.ts";
import { base64Url } from "../jwt.ts";
import { transportFailure } from "../transportFailure.ts";

const SCOPE = "https://www.googleapis.com/auth/androidpublisher";
const DEFAULT_TOKEN_URI = "https://oauth2.googleapis.com/token";
/** A token this close to its end is replaced before it is used. */
const EXPIRY_MARGIN_MS = 60_000;
const LIFETIME_S = 3600;
const REQUEST_TIMEOUT_MS = 60_000;

/** What signing needs of a Google Cloud key file. */
export interface ServiceAccount {
  readonly clientEmail: string;
  readonly privateKeyPem: string;
  readonly privateKeyId?: string | undefined;
  readonly tokenUri: string;
}

interface Token {
  readonly token: string;
  /** The time in milliseconds since 1970. */
  readonly expiresAt: number;
  readonly clientEmail: string;
}

export type GooglePlayAuth = ReturnType<typeof createGooglePlayAuth>;

/** Signs in with the account as it is at each call, and keeps a token while it is good. */
export function createGooglePlayAuth(
  serviceAccount: () => Promise<ServiceAccount | undefined>,
  fetch: typeof globalThis.fetch,
) {
  const clock = createStoreClock();
  let cached: Token | undefined;
  /** Calls that need a token of one key at the same time share one request. */
  let pending: { readonly account: ServiceAccount; readonly token: Promise<Token> } | undefined;

  async function currentAccount(): Promise<ServiceAccount> {
    const account = await serviceAccount();
    if (account) return account;
    throw authFailure(
      wording("Import the Google service account JSON key in Settings → Google Play."),
    );
  }

  async function newToken(account: ServiceAccount): Promise<string> {
    if (!pending || !isSame(pending.account, account)) {
      const request = { account, token: requestToken(account, fetch, clock) };
      pending = request;
      const finish = (token?: Token): void => {
        if (token) cached = token;
        if (pending === request) pending = undefined;
      };
      request.token.then(finish, () => finish());
    }
    return (await pending.token).token;
  }

  return {
    async token(): Promise<string> {
      const account = await currentAccount();
      if (
        cached?.clientEmail === account.clientEmail &&
        cached.expiresAt - clock.now() > EXPIRY_MARGIN_MS
      ) {
        return cached.token;
      }
      return await newToken(account);
    },
    /** A token may end early: the next one is new. */
    tokenRefused(): void {
      cached = undefined;
    },
    /** Proves that the key is good now: a token may come from an earlier one of the same account. */
    async signIn(): Promise<void> {
      await newToken(await currentAccount());
    },
  };
}

export function authFailure(reason: Wording): StoreCallError {
  return new StoreCallError({ kind: "auth", message: Wording.english(reason) }, GOOGLE_PLAY);
}

/** None for a text that is no service account's key file. */
export function parseServiceAccount(json: string | undefined): ServiceAccount | undefined {
  const file = parsedRecord(json ?? "");
  const clientEmail = trimmed(file?.["client_email"]);
  const privateKeyPem = file?.["private_key"];
  const privateKeyId = file?.["private_key_id"];
  if (clientEmail === "" || typeof privateKeyPem !== "string") return undefined;
  if (!privateKeyPem.includes("PRIVATE KEY")) return undefined;
  return {
    clientEmail,
    privateKeyPem,
    privateKeyId: typeof privateKeyId === "string" ? privateKeyId : undefined,
    tokenUri: trimmed(file?.["token_uri"]) || DEFAULT_TOKEN_URI,
  };
}

/** What the account signs to be given a token. Its keys stand in the order that Google shows. */
function makeAssertion(account: ServiceAccount, now: number): string {
  const { clientEmail, privateKeyPem, privateKeyId, tokenUri } = account;
  const iat = Math.floor(now / 1000);
  const header = { alg: "RS256", typ: "JWT", ...(privateKeyId && { kid: privateKeyId }) };
  const claims = { iss: clientEmail, scope: SCOPE, aud: tokenUri, iat, exp: iat + LIFETIME_S };
  const signingInput = [header, claims].map((part) => base64Url(JSON.stringify(part))).join(".");
  try {
    const key = createPrivateKey(privateKeyPem);
    // Other keys sign, too, in ways that Google doesn't read.
    if (key.asymmetricKeyType !== "rsa") throw new Error("The key isn't an RSA key");
    const signature = sign("sha256", Buffer.from(signingInput), key);
    return `${signingInput}.${base64Url(signature)}`;
  } catch {
    throw authFailure(
      wording(
        "Could not read the private key from the service account JSON. Re-download the key from the Google Cloud console.",
      ),
    );
  }
}

async function requestToken(
  account: ServiceAccount,
  fetch: typeof globalThis.fetch,
  clock: StoreClock,
): Promise<Token> {
  const assertion = makeAssertion(account, clock.now());
  let response: Response;
  let text: string;
  try {
    response = await fetch(account.tokenUri, {
      method: "POST",
      headers: { "Content-Type": "application/x-www-form-urlencoded" },
      body: `grant_type=urn:ietf:params:oauth:grant-type:jwt-bearer&assertion=${assertion}`,
      // Whoever gets the assertion can sign in with it.
      redirect: "manual",
      signal: AbortSignal.timeout(REQUEST_TIMEOUT_MS),
    });
    text = await response.text();
  } catch (error) {
    throw new StoreCallError({ ...transportFailure(error), kind: "auth" }, GOOGLE_PLAY);
  }
  const { ok, status, headers } = response;
  if (!ok && clock.learn(headers)) return await requestToken(account, fetch, clock);
  const answer = parsedRecord(text) ?? {};
  const rejected = (reason: string): StoreCallError =>
    authFailure(wording("Google rejected the sign-in (%lld): %@", status, reason));
  if (!ok) {
    throw rejected(
      trimmed(answer["error_description"]) || trimmed(answer["error"]) || `HTTP ${status}`,
    );
  }
  const { access_token: token, expires_in: lifetime } = answer;
  if (typeof token !== "string") throw rejected("Missing access_token in response");
  const lifetimeMs = (typeof lifetime === "number" ? lifetime : LIFETIME_S) * 1000;
  return { token, expiresAt: clock.now() + lifetimeMs, clientEmail: account.clientEmail };
}

function isSame(one: ServiceAccount, other: ServiceAccount): boolean {
  return one.clientEmail === other.clientEmail && one.privateKeyPem === other.privateKeyPem;
}

function parsedRecord(json: string): JsonRecord | undefined {
  try {
    const value = JSON.parse(json) as JsonValue;
    return isJsonRecord(value) ? value : undefined;
  } catch {
    return undefined;
  }
}

function trimmed(value: JsonValue | undefined): string {
  return typeof value === "string" ? value.trim() : "";
}
