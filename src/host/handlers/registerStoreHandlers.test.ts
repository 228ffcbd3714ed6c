import { mkdir, readdir, readFile, writeFile } from "node:fs/promises";
import path from "node:path";
import { beforeEach, describe, expect, test } from "vitest";
import { pngImage } from "#test/drawing/pngImage.ts";
import { ScriptedShell } from "#test/ScriptedShell.ts";
import { AppStoreConnectStandIn } from "#test/stores/AppStoreConnectStandIn.ts";
import { GooglePlayStandIn } from "#test/stores/GooglePlayStandIn.ts";
import { makeStoreAccess } from "#test/stores/makeStoreAccess.ts";
import { untilTestEnds } from "#test/stores/untilTestEnds.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { ASCScreenshotSetParent } from "#domain/appStoreConnect/ASCScreenshotSetParent.ts";
import type { GPEdit, GPImageSet } from "#domain/googlePlay/GPEdit.ts";
import { APP_STORE_CONNECT, GOOGLE_PLAY } from "#domain/store/StoreCallError.ts";
import { StoreResult } from "#domain/store/StoreResult.ts";
import type { Host } from "#shared/Host.ts";
import { KeyringFailure } from "../secrets/KeyringFailure.ts";
import { registerStoreHandlers } from "./registerStoreHandlers.ts";

const APP = "com.example.notes";
const EDIT: GPEdit = { packageName: APP, id: "1", demo: false };
const PHONES: GPImageSet = { language: "en-US", imageType: "phoneScreenshots" };
const image = await pngImage([], 320, 640);
const PARENT = ASCScreenshotSetParent.versionLocalization("1");

let appStore: AppStoreConnectStandIn;
let play: GooglePlayStandIn;
let folder: string;
let shell: ScriptedShell;
let host: Host;

beforeEach(async () => {
  [appStore, play, folder] = await Promise.all([
    untilTestEnds(AppStoreConnectStandIn.start()),
    untilTestEnds(GooglePlayStandIn.start()),
    temporaryFolder(),
  ]);
  shell = new ScriptedShell(folder);
  const access = makeStoreAccess({ appStoreConnect: appStore.url, googlePlay: play.url });
  registerStoreHandlers(shell, access);
  ({ host } = shell.openWindow());
});

/** A file that the next dialog gives. */
async function choose(name: string, content: string): Promise<void> {
  const file = path.join(folder, name);
  await writeFile(file, content);
  shell.answers.push([file]);
}

async function connect(): Promise<void> {
  const { issuerId, keyId, privateKeyPem } = appStore.credentials;
  await host.appStoreConnect.setIdentifiers(issuerId, keyId);
  await choose("key.p8", `\n${privateKeyPem}\n`);
  StoreResult.unwrap((await host.appStoreConnect.importKey())!, APP_STORE_CONNECT);
  await choose("key.json", play.keyFile);
  StoreResult.unwrap((await host.googlePlay.importKey())!, GOOGLE_PLAY);
}

const asc = <T>(result: StoreResult<T>): T => StoreResult.unwrap(result, APP_STORE_CONNECT);

describe("credentials", () => {
  test("are kept, and never readable", async () => {
    await connect();
    const { issuerId, keyId } = appStore.credentials;
    const expected = { issuerId, keyId, hasPrivateKey: true, isDemoMode: false };
    expect(await host.appStoreConnect.status()).toEqual(expected);
    expect(await host.googlePlay.status()).toEqual({
      hasServiceAccount: true,
      clientEmail: "uploads@example.iam.gserviceaccount.com",
      isDemoMode: false,
    });
    for (const name of ["app-store-connect-key.bin", "google-play-key.bin"]) {
      expect((await readFile(path.join(folder, name))).includes("PRIVATE KEY")).toBe(false);
    }
    expect(asc(await host.appStoreConnect.testConnection())).toMatch("Connected.");

    await host.appStoreConnect.setDemoMode(true);
    const cleared = { issuerId: "", keyId: "", hasPrivateKey: false, isDemoMode: true };
    expect(await host.appStoreConnect.clearCredentials()).toEqual(cleared);
    expect(await host.googlePlay.clearKey()).toEqual({
      hasServiceAccount: false,
      isDemoMode: false,
    });
  });

  test("that are of no use leave the old ones as they were", async () => {
    await connect();
    await choose("wrong.p8", "-----BEGIN PRIVATE KEY-----\nabc\n-----END PRIVATE KEY-----");
    expect(await host.appStoreConnect.importKey()).toEqual({
      ok: false,
      failure: { kind: "auth", message: "That doesn't look like a valid .p8 private key." },
    });
    await choose("wrong.json", "{}");
    expect(await host.googlePlay.importKey()).toMatchObject({
      failure: { message: expect.stringContaining("This doesn't look like a Google service") },
    });
    shell.answers.push([], [], [path.join(folder, "missing")]);
    expect(await host.appStoreConnect.importKey()).toBeNull();
    expect(await host.googlePlay.importKey()).toBeNull();
    expect(await host.googlePlay.importKey()).toMatchObject({
      failure: {
        kind: "auth",
        message: expect.stringMatching(/^Could not import the key: ENOENT/),
      },
    });
    expect((await host.appStoreConnect.status()).hasPrivateKey).toBe(true);
    expect((await host.googlePlay.status()).hasServiceAccount).toBe(true);
  });

  test("are refused where the system has no safe place for them", async () => {
    const advice =
      process.platform === "linux"
        ? " Install GNOME Keyring or KWallet, then import the key again."
        : "";
    const refuse = () => Promise.reject(KeyringFailure.missing("No keyring"));
    const cipher = { encrypt: refuse, decrypt: refuse };
    const other = new ScriptedShell(folder);
    registerStoreHandlers(other, { ...makeStoreAccess(), cipher });
    await writeFile(path.join(folder, "key.p8"), appStore.credentials.privateKeyPem);
    other.answers.push([path.join(folder, "key.p8")]);
    expect(await other.openWindow().host.appStoreConnect.importKey()).toMatchObject({
      failure: {
        message: `Could not import the private key: This PC can't store the key securely.${advice}`,
      },
    });
    expect((await readdir(folder)).toSorted()).toEqual(["key.p8"]);
  });

  test("that the keyring holds back stay as they are", async () => {
    await connect();
    const files = ["app-store-connect-key.bin", "google-play-key.bin"];
    const read = () => Promise.all(files.map((name) => readFile(path.join(folder, name))));
    const kept = await read();
    const refuse = () => Promise.reject(KeyringFailure.closed("Cancelled"));
    const other = new ScriptedShell(folder);
    const cipher = { encrypt: refuse, decrypt: refuse };
    registerStoreHandlers(other, { ...makeStoreAccess(), cipher });
    const { appStoreConnect, googlePlay } = other.openWindow().host;
    const message = "The keyring doesn't open. Unlock the keyring, then try again.";
    const status = { keyFailure: message, isDemoMode: false };
    expect(await appStoreConnect.status()).toMatchObject({ hasPrivateKey: true, ...status });
    expect(await googlePlay.status()).toEqual({ hasServiceAccount: true, ...status });
    for (const store of [appStoreConnect, googlePlay]) {
      const answer = await store.testConnection();
      expect(answer).toEqual({ ok: false, failure: { kind: "auth", message } });
    }
    other.answers.push([path.join(folder, "key.p8")]);
    expect(await appStoreConnect.importKey()).toMatchObject({ ok: false });
    expect(await read()).toEqual(kept);
  });

  test("survive a settings file that can't be read for a moment", async () => {
    const file = path.join(folder, "app-store-connect.json");
    await writeFile(file, '{"issuerId": "a", "later": 1}');
    await host.appStoreConnect.setDemoMode(true);
    expect(JSON.parse(await readFile(file, "utf8"))).toEqual({
      issuerId: "a",
      later: 1,
      demoMode: true,
    });
    await writeFile(file, "{ broken");
    await host.appStoreConnect.setDemoMode(true);
    expect(await readFile(file, "utf8")).toBe('{"demoMode":true}');
    const unreadable = path.join(folder, "google-play.json");
    await mkdir(unreadable);
    await expect(host.googlePlay.setDemoMode(true)).rejects.toThrow("EISDIR");
  });
});

test("the demo needs no store, and work planned in the other mode is refused", async () => {
  const { appStoreConnect, googlePlay } = host;
  void appStoreConnect.setDemoMode(true);
  expect(await appStoreConnect.createScreenshotSet(PARENT, "", false)).toEqual({
    ok: false,
    failure: {
      kind: "auth",
      message: "Demo mode changed after review. Refresh before syncing.",
    },
  });
  expect(await appStoreConnect.deleteScreenshotSet("1", false)).toMatchObject({ ok: false });
  await googlePlay.setDemoMode(true);
  expect(await googlePlay.insertEdit(APP, false)).toMatchObject({
    failure: { message: "Demo mode changed. Close and reopen this wizard." },
  });
  await appStoreConnect.updateDemoContext(["de-DE"], [{ width: 1320, height: 2868 }]);
  const [demo] = asc(await appStoreConnect.listAppsWithVersions());
  expect(asc(await appStoreConnect.listLocalizations(demo!.versions[0]!.id))).toHaveLength(2);
  expect(await googlePlay.verifyPackage(APP)).toEqual({ ok: true, value: undefined });
  expect(appStore.journal).toEqual([]);
  expect(play.journal).toEqual([]);
  const on = "true" as unknown as boolean;
  expect((await appStoreConnect.setDemoMode(on)).isDemoMode).toBe(false);
  expect((await googlePlay.setDemoMode(on)).isDemoMode).toBe(false);
});

test("an edit goes with its page, also one that waited, and is deleted in the mode it was opened in", async () => {
  await connect();
  play.addApp(APP);
  const opened = (edit: StoreResult<GPEdit>) => StoreResult.unwrap(edit, GOOGLE_PLAY);
  opened(await host.googlePlay.insertEdit(APP, false));
  const waiting = host.googlePlay.insertEdit(APP, false);
  shell.windows[0]!.reload();
  await waiting;
  ({ host } = shell.windows[0]!);
  const edit = opened(await host.googlePlay.insertEdit(APP, false));
  await host.googlePlay.setDemoMode(true);
  await host.googlePlay.deleteEdit(edit);
  expect(play.openEdits).toBe(0);
});

describe("what the page sends is checked before anything is asked", () => {
  beforeEach(connect);

  type Group = Readonly<Record<string, (...values: readonly unknown[]) => Promise<unknown>>>;
  test.each<["appStoreConnect" | "googlePlay", string, readonly unknown[], string]>([
    ["appStoreConnect", "listAppStoreVersions", [""], "Invalid app id"],
    ["appStoreConnect", "setIdentifiers", ["a", null], "Invalid identifiers"],
    ["appStoreConnect", "screenshotCounts", [{ kind: "app", id: "1" }], "Invalid screenshot set p"],
    ["appStoreConnect", "listScreenshotSets", [null], "Invalid screenshot set parent"],
    ["appStoreConnect", "listExperiments", ["1"], "Missing experiment demo mode"],
    ["appStoreConnect", "createExperiment", ["", "X", "", 100.5, false], "Traffic proportion must"],
    ["appStoreConnect", "createExperiment", ["1", "X", "A", 50, false], "Invalid platform"],
    ["appStoreConnect", "creativeAsset", [{ method: "toString" }, false], "Unknown creative asset"],
    [
      "appStoreConnect",
      "creativeAsset",
      [{ method: "reserveLibraryImage", args: ["", "", "5", ""] }, false],
      "Invalid image size",
    ],
    [
      "appStoreConnect",
      "creativeAsset",
      [{ method: "createPlacement", args: ["1", "ICON", "", null] }, false],
      "Invalid placement type",
    ],
    ["googlePlay", "verifyPackage", [5], "Invalid package name"],
    ["googlePlay", "commitEdit", [{ packageName: APP, id: "" }, true], "Invalid edit"],
    ["googlePlay", "countImages", [EDIT, { language: "en-US" }], "Invalid image type"],
    [
      "googlePlay",
      "uploadImage",
      [EDIT, PHONES, "a.jpg", { format: "jpeg" }],
      "Play uploads are PNG",
    ],
  ])("%s.%s%j: %s", async (group, member, values, refusal) => {
    await expect((host[group] as unknown as Group)[member]!(...values)).rejects.toThrow(refusal);
    expect(appStore.journal).toEqual([]);
    expect(play.journal).toEqual([]);
  });
});

test("a staged screenshot goes to both stores", async () => {
  await connect();
  const { appStoreConnect, googlePlay } = host;
  const { localizations } = appStore.addApp("Notes");
  play.addApp(APP);
  const session = await appStoreConnect.beginScreenshotSession();
  const file = asc(await appStoreConnect.storeScreenshot(session, image));

  const parent = ASCScreenshotSetParent.versionLocalization(localizations["en-US"]!);
  const set = asc(await appStoreConnect.createScreenshotSet(parent, "APP_IPHONE_67", false));
  const { id, attributes } = asc(
    await appStoreConnect.reserveScreenshot(set.id, "01.png", file.fileSize, false),
  );
  for (const operation of attributes.uploadOperations!) {
    // The file's end ends its last part.
    const part = { ...operation, length: operation.offset === 0 ? operation.length : 1e9 };
    asc(await appStoreConnect.uploadChunk(part, file, false));
  }
  asc(await appStoreConnect.commitScreenshot(id, file, false));
  expect(appStore.screenshots(set.id)).toMatchObject([{ fileName: "01.png", md5: file.md5 }]);
  appStore.readsUntilDelivered = 0;
  for (let read = 0; read < 3; read++) await appStoreConnect.screenshot(id);
  const shown = asc(await appStoreConnect.screenshot(id, { singleAttempt: true }));
  const download = asc(await appStoreConnect.downloadScreenshot(session, shown, 420));
  expect(download.md5).toBe(file.md5);

  const edit = StoreResult.unwrap(await googlePlay.insertEdit(APP, false), GOOGLE_PLAY);
  for (const picture of [file, image]) {
    const upload = googlePlay.uploadImage(edit, PHONES, "01.png", picture);
    expect(await upload).toEqual({ ok: true, value: undefined });
  }
  await googlePlay.commitEdit(edit, 1 as unknown as boolean);
  expect(play.commits).toEqual([{ packageName: APP, sentForReview: false }]);
  const [one, two] = play.images(APP, "en-US", "phoneScreenshots");
  expect(one!.bytes).toEqual(two!.bytes);

  await appStoreConnect.discardScreenshotSession(session);
  const gone = {
    ok: false,
    failure: { kind: "file", message: "The rendered screenshot is no longer available." },
  };
  const [operation] = attributes.uploadOperations!;
  expect(await appStoreConnect.uploadChunk(operation!, file, false)).toEqual(gone);
  expect(await appStoreConnect.commitScreenshot(id, file, false)).toEqual(gone);
  expect(await appStoreConnect.storeScreenshot(session, image)).toMatchObject({
    failure: { message: "The screenshot session is no longer available." },
  });
});

test("a picture on its way to the App Store can be stopped", async () => {
  await connect();
  const { appStoreConnect } = host;
  const { localizations } = appStore.addApp("Notes");
  const parent = ASCScreenshotSetParent.versionLocalization(localizations["en-US"]!);
  const set = asc(await appStoreConnect.createScreenshotSet(parent, "APP_IPHONE_67", false));
  const session = await appStoreConnect.beginScreenshotSession();
  const file = asc(await appStoreConnect.storeScreenshot(session, image));
  const reservation = await appStoreConnect.reserveScreenshot(set.id, "1.png", 4, false);
  const [operation] = asc(reservation).attributes.uploadOperations!;
  const arrival = new Promise<void>((arrived) => {
    appStore.faultFor = () => {
      arrived();
      return { kind: "silence" };
    };
  });
  const stopped = expect(appStoreConnect.uploadChunk(operation!, file, false)).rejects.toThrow();
  await arrival;
  appStoreConnect.stopUpload(file);
  await stopped;
});

test("staged screenshots go with the page that holds their handles", async () => {
  const staging = path.join(folder, "Cache", "ASC-screenshots");
  const files = async () =>
    (await readdir(staging, { recursive: true })).filter((name) => name.endsWith(".png"));
  const session = await host.appStoreConnect.beginScreenshotSession();
  asc(await host.appStoreConnect.storeScreenshot(session, image));
  expect(await files()).toHaveLength(1);
  shell.windows[0]!.reload();
  await expect.poll(files).toEqual([]);
});

test.each([
  ["a JPEG", { format: "jpeg", bytes: image.bytes } as const],
  ["a PNG with an alpha channel", { format: "png", bytes: image.bytes.with(25, 6) } as const],
  ["another file", { format: "png", bytes: new Uint8Array(100) } as const],
])("%s goes to no store", async (_, picture) => {
  await connect();
  const session = await host.appStoreConnect.beginScreenshotSession();
  await expect(host.appStoreConnect.storeScreenshot(session, picture)).rejects.toThrow(
    "App Store Connect uploads are PNG",
  );
  const upload = host.googlePlay.uploadImage(EDIT, PHONES, "01.png", picture);
  await expect(upload).rejects.toThrow("Play uploads are PNG");
});

test("the upload log tells what was sent, and no secret", async () => {
  await connect();
  const { appStoreConnect } = host;
  appStore.failNext({ kind: "status", status: 409, body: { errors: [{ detail: "Full" }] } });
  await appStoreConnect.listAppsWithVersions();
  appStoreConnect.uploadNote("GET https://a.b/c?x=1 Bearer abc.def", { sets: 2 }, "x".repeat(5000));
  appStoreConnect.uploadNote("m".repeat(201), {});
  appStoreConnect.uploadNote("too long a key", { ["k".repeat(61)]: 1 });
  const copy = path.join(folder, "copy.txt");
  shell.answers.push(undefined, copy);
  expect(await appStoreConnect.exportUploadLog()).toBe(false);
  expect(await appStoreConnect.exportUploadLog()).toBe(true);
  const [, title, build, , exchange, excerpt, note, end] = (await readFile(copy, "utf8")).split(
    "\n",
  );
  expect(title).toBe("Zentarro · App Store Connect upload log");
  expect(build).toMatch(/^1\.2\.3 · \w+ .+ · Direct$/);
  expect(exchange).toMatch(/Z GET \/v1\/apps\?limit=200.* · HTTP 409 · \d+ ms$/);
  expect(excerpt).toBe('    {"errors":[{"detail":"Full"}]}');
  expect(note).toMatch(/Z GET \[URL omitted\] Bearer \[omitted\] · sets=2 · x{4000}$/);
  expect(end).toBe("");
});
