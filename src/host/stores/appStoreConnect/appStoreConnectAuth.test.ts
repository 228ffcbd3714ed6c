/*
 * Checks the tokens that `createAppStoreConnectAuth` signs, how long it hands out the same one,
 * and the message for credentials it refuses. Keys are generated when the tests run, and
 * credentials and clock go in as functions, so a test can change either between two calls of
 * `token()`.
 */
import { createPublicKey, generateKeyPairSync, type KeyObject } from "node:crypto";
import { expect, test } from "vitest";
import { readToken } from "#test/stores/readToken.ts";
import { type ASCCredentials, createAppStoreConnectAuth } from "./appStoreConnectAuth.ts";

const ISSUER = "57246542-96fe-1a63-e053-0824d011072a";
/**
 * The odd half second shows that the time is rounded down: the claims count from 1800000000, so
 * `iat` is 60 less and `exp` 1080 more.
 */
const NOW = 1_800_000_000_500;
const pemOf = (key: KeyObject): string => key.export({ type: "pkcs8", format: "pem" }) as string;
const ecKey = (namedCurve: string): string =>
  pemOf(generateKeyPairSync("ec", { namedCurve }).privateKey);
const pem = ecKey("P-256");
const good: ASCCredentials = { issuerId: ISSUER, keyId: "2X9R4HXF34", privateKeyPem: pem };

test("a token says who asks, from a minute ago for nineteen, with its keys sorted", async () => {
  const given = { ...good, issuerId: ` ${ISSUER} ` };
  const token = await createAppStoreConnectAuth(
    async () => given,
    () => NOW,
  ).token();
  // As latin1 each byte becomes one character, so the length of the signature below counts bytes.
  const [header, claims, signature] = token
    .split(".")
    .map((part) => Buffer.from(part, "base64url").toString("latin1"));
  expect(header).toBe('{"alg":"ES256","kid":"2X9R4HXF34","typ":"JWT"}');
  expect(claims).toBe(
    `{"aud":"appstoreconnect-v1","exp":1800001080,"iat":1799999940,"iss":"${ISSUER}"}`,
  );
  expect(signature).toHaveLength(64);
  expect(readToken(token, createPublicKey(pem))).toBeDefined();
});

test("a token is used until a minute before its end, and only with the same credentials", async () => {
  let now = NOW;
  let credentials = good;
  const auth = createAppStoreConnectAuth(
    async () => credentials,
    () => now,
  );
  const first = await auth.token();
  // With 60,001 ms left the token is still used. One millisecond later exactly 60,000 are left,
  // which is no longer more than the margin, so a new one is signed.
  now = 1_800_001_080_000 - 60_001;
  expect(await auth.token()).toBe(first);
  now += 1;
  const second = await auth.token();
  expect(second).not.toBe(first);
  // The clock stands still here, so the claims stay the same. The added line break alone makes the
  // credentials differ, and ECDSA's random part gives the new token another signature.
  credentials = { ...good, privateKeyPem: `${pem}\n` };
  expect(await auth.token()).not.toBe(second);
});

test.each<[Partial<ASCCredentials>, string]>([
  [{ issuerId: " ", keyId: "" }, "Paste the Issuer ID from the API Keys page."],
  [{ issuerId: "abc" }, "Issuer ID should be a UUID."],
  [{ keyId: "" }, "Paste the 10-character Key ID."],
  [{ keyId: "2x9r4hxf34" }, "Key ID is usually 10 uppercase letters and numbers."],
  [{ privateKeyPem: undefined }, "Import the .p8 file downloaded when the key was created."],
  [{ privateKeyPem: "no key" }, "Could not parse the private key."],
  [{ privateKeyPem: ecKey("P-384") }, "Could not parse the private key."],
  [
    { privateKeyPem: pemOf(generateKeyPairSync("rsa", { modulusLength: 2048 }).privateKey) },
    "Could not parse the private key.",
  ],
])("credentials that are of no use say why (%#)", async (change, message) => {
  const auth = createAppStoreConnectAuth(async () => ({ ...good, ...change }));
  await expect(auth.token()).rejects.toMatchObject({
    message: expect.stringContaining(message),
    failure: { kind: "auth" },
  });
});
