/*
 * Exercises the file transfer without a server: each test gets a fresh root and hands requests
 * straight to `respond`. Uploads and exports lie in sibling folders below that root, and the tests
 * check that downloads reach the exports but neither the uploads nor linked folders.
 */
import { mkdir, readFile, writeFile } from "node:fs/promises";
import path from "node:path";
import { beforeEach, expect, test } from "vitest";
import { isWine } from "#test/isWine.ts";
import { linkFolder } from "#test/linkFolder.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { createMcpFileTransfer, type McpFileTransfer } from "./createMcpFileTransfer.ts";

const bytes = Buffer.from("PNG");
const nothing = new Uint8Array();

let root: string;
let files: McpFileTransfer;
beforeEach(async () => {
  root = await temporaryFolder();
  // Nothing listens on 8722; the number merely has to turn up in the download addresses.
  files = createMcpFileTransfer(root, () => 8722);
});

async function upload(name: string, body: Uint8Array = bytes) {
  const { status, body: answer } = await files.respond("POST", `/files/${name}`, body, undefined);
  return { status, answer: JSON.parse(answer as string) };
}
/**
 * Parsing the address keeps its percent-encoding, so `respond` does the decoding, as it would for
 * a real request.
 */
const download = (url: string) =>
  files.respond("GET", new URL(url, "http://localhost").pathname, nothing, undefined);

test("uploads of one name stand side by side until the next start", async () => {
  // Each upload gets a folder with a random name, so equal file names don't collide.
  const [one, two] = [await upload("My%20shot.png"), await upload("My%20shot.png")];
  expect(one).toEqual({ status: 200, answer: { path: one.answer.path, bytes: 3 } });
  expect(path.basename(one.answer.path)).toBe("My shot.png");
  expect(two.answer.path).not.toBe(one.answer.path);
  expect(await readFile(one.answer.path)).toEqual(bytes);
  await files.clear();
  await expect(readFile(one.answer.path)).rejects.toThrow("ENOENT");
});

// Names are judged after decoding: "a%2Fb.png" becomes "a/b.png", and "lpt%C2%B9" ends in a
// superscript one, which Windows reads as a device's digit. "%E0%A4%A" breaks off within an
// escape, so decoding itself fails.
test.each([
  ["a%2Fb.png", "Expected one file name after /files/"],
  ["..", "Expected one file name after /files/"],
  ["", "Expected one file name after /files/"],
  ["CON.txt", "Expected one file name after /files/"],
  ["lpt%C2%B9", "Expected one file name after /files/"],
  ["shot.", "Expected one file name after /files/"],
  ["%E0%A4%A", "Malformed path"],
])("an upload named %j is refused", async (name, message) => {
  expect(await upload(name)).toEqual({
    status: 400,
    answer: { jsonrpc: "2.0", id: null, error: { code: -32_600, message } },
  });
});

test("a name may begin like a device's, and a body must not be empty", async () => {
  expect((await upload("console.txt")).status).toBe(200);
  expect((await upload("a.png", nothing)).answer.error.message).toBe("The request has no body");
});

test("an export's files can be fetched, and nothing around them", async ({ skip }) => {
  skip(isWine, "folders can't be linked");
  const folder = await files.makeExportFolder();
  const language = path.join(folder, "de");
  await mkdir(language);
  await writeFile(path.join(language, "Hero #1.PNG"), bytes);
  const elsewhere = path.join(root, "elsewhere");
  await mkdir(elsewhere);
  await writeFile(path.join(elsewhere, "secret.txt"), "secret");
  await linkFolder(elsewhere, path.join(folder, "link"));
  const { answer } = await upload("a.png");

  const url = await files.downloadUrl(path.join(language, "Hero #1.PNG"));
  expect(url).toMatch(/^http:\/\/127\.0\.0\.1:8722\/files\/[\da-f-]{36}\/de\/Hero%20%231\.PNG$/);
  expect(await download(url!)).toEqual({ status: 200, type: "image/png", body: bytes });

  const base = await files.downloadUrl(folder);
  // The path from the exports to the upload, "../uploads/…", is encoded as a whole. Its slashes
  // become escapes, so URL parsing can't fold the "..", and the check on the resolved path has to
  // refuse it.
  const up = encodeURIComponent(path.relative(path.dirname(folder), answer.path));
  for (const hidden of [
    `${base}/de`,
    `${base}/link/secret.txt`,
    `${base}/none.png`,
    `/files/${up}`,
  ]) {
    // In turn these are a folder, a file behind a link, a missing file and an upload; all get the
    // same answer.
    expect(await download(hidden), hidden).toMatchObject({ status: 404 });
  }
  expect(await files.downloadUrl(answer.path)).toBeUndefined();
});
