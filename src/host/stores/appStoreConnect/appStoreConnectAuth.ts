import { createPrivateKey, type KeyObject, sign } from "node:crypto";
import { AppStoreConnectStatus } from "#domain/appStoreConnect/AppStoreConnectStatus.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import { APP_STORE_CONNECT, StoreCallError } from "#domain/store/StoreCallError.ts";
import { createStoreClock } from "../createStoreClock.ts";
import { JWT } from "../jwt.ts";

/**
 * App Store Connect takes no token from the future, and none that ends more than 20 minutes from now.
 * These leave room for a clock that is a minute fast.
 */
const ISSUED_BEFORE_S = 60;
const ENDS_AFTER_S = 1080;
/** A token this close to its end is replaced before it is used. */
const EXPIRY_MARGIN_MS = 60_000;

const ASCAuthMessage = {
  MISSING_ISSUER_ID: wording("Paste the Issuer ID from the API Keys page."),
  INVALID_ISSUER_ID: wording("Issuer ID should be a UUID."),
  MISSING_KEY_ID: wording("Paste the 10-character Key ID."),
  INVALID_KEY_ID: wording("Key ID is usually 10 uppercase letters and numbers."),
  MISSING_PRIVATE_KEY: wording("Import the .p8 file downloaded when the key was created."),
  INVALID_PRIVATE_KEY: wording(
    "Could not parse the private key. Make sure it's a valid .p8 file downloaded from App Store Connect.",
  ),
  SIGNING_FAILED: wording("Failed to sign the JWT token."),
};

export interface ASCCredentials {
  readonly issuerId: string;
  readonly keyId: string;
  readonly privateKeyPem?: string | undefined;
}

/** Credentials that have the right form. */
export interface CredentialSnapshot {
  readonly issuerId: string;
  readonly keyId: string;
  readonly pem: string;
}

interface Token {
  readonly token: string;
  /** The time in milliseconds since 1970. */
  readonly expiresAt: number;
}

/** Signs in with the credentials as they are at each call, and keeps a token while it is good. */
export function createAppStoreConnectAuth(
  credentials: () => Promise<ASCCredentials>,
  clock?: () => number,
) {
  const storeClock = createStoreClock(clock);
  let cached: (Token & { readonly snapshot: CredentialSnapshot }) | undefined;

  return {
    async token(): Promise<string> {
      const snapshot = snapshotOf(await credentials());
      const now = storeClock.now();
      const isGood =
        cached !== undefined &&
        isSame(cached.snapshot, snapshot) &&
        cached.expiresAt - now > EXPIRY_MARGIN_MS;
      if (!isGood) cached = { ...makeToken(snapshot, now), snapshot };
      return cached!.token;
    },
    /** The next token is new, and keeps to the store's time. */
    tokenRefused(headers: Headers): void {
      storeClock.learn(headers);
      cached = undefined;
    },
  };
}

export function authFailure(reason: Wording): StoreCallError {
  return new StoreCallError({ kind: "auth", message: Wording.english(reason) }, APP_STORE_CONNECT);
}

function snapshotOf(credentials: ASCCredentials): CredentialSnapshot {
  const issuerId = credentials.issuerId.trim();
  const keyId = credentials.keyId.trim();
  const pem = credentials.privateKeyPem;
  if (issuerId === "") throw authFailure(ASCAuthMessage.MISSING_ISSUER_ID);
  if (!AppStoreConnectStatus.isIssuerIdValid(issuerId)) {
    throw authFailure(ASCAuthMessage.INVALID_ISSUER_ID);
  }
  if (keyId === "") throw authFailure(ASCAuthMessage.MISSING_KEY_ID);
  if (!AppStoreConnectStatus.isKeyIdValid(keyId)) throw authFailure(ASCAuthMessage.INVALID_KEY_ID);
  if (pem === undefined) throw authFailure(ASCAuthMessage.MISSING_PRIVATE_KEY);
  return { issuerId, keyId, pem };
}

/** Only a key on the curve P-256 can sign for App Store Connect; none for any other text. */
export function parsePrivateKey(pem: string): KeyObject | undefined {
  try {
    const key = createPrivateKey(pem);
    return key.asymmetricKeyDetails?.namedCurve === "prime256v1" ? key : undefined;
  } catch {
    return undefined;
  }
}

function makeToken({ issuerId, keyId, pem }: CredentialSnapshot, now: number): Token {
  const key = parsePrivateKey(pem);
  if (!key) throw authFailure(ASCAuthMessage.INVALID_PRIVATE_KEY);
  const seconds = Math.floor(now / 1000);
  const iat = seconds - ISSUED_BEFORE_S;
  const exp = seconds + ENDS_AFTER_S;
  const signingInput = JWT.signingInput(
    { alg: "ES256", kid: keyId, typ: "JWT" },
    { iss: issuerId, iat, exp, aud: "appstoreconnect-v1" },
  );
  try {
    // ES256 takes the two numbers of the signature as they are, 32 bytes each.
    const signature = sign("sha256", Buffer.from(signingInput), { key, dsaEncoding: "ieee-p1363" });
    return { token: JWT.token(signingInput, signature), expiresAt: exp * 1000 };
  } catch {
    throw authFailure(ASCAuthMessage.SIGNING_FAILED);
  }
}

function isSame(one: CredentialSnapshot, other: CredentialSnapshot): boolean {
  return one.issuerId === other.issuerId && one.keyId === other.keyId && one.pem === other.pem;
}
