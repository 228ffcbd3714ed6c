/*
 * Puts prepared answers in place of `fetch`, used up in order, to tell failures that are waited
 * out from those that are passed on.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { fetchFile } from "./fetchFile.ts";

test("a file waits for a host that can't be reached, but not for one that lacks it", async () => {
  const reached = vi.spyOn(globalThis, "fetch");
  onTestFinished(() => reached.mockRestore());
  // Broken off in the middle of the file, then refused.
  const cut = new ReadableStream({ start: (body) => body.error(new TypeError("network error")) });
  // Both failures lead to another round, so the third answer is returned after two pauses.
  reached.mockResolvedValueOnce(new Response(cut));
  reached.mockRejectedValueOnce(new TypeError("Failed to fetch"));
  reached.mockResolvedValueOnce(new Response("a font", { headers: { etag: "7" } }));
  const { blob, version } = await fetchFile("/font.ttf");
  expect([await blob.text(), version]).toEqual(["a font", "7"]);

  reached.mockResolvedValueOnce(new Response("", { status: 404 }));
  await expect(fetchFile("/gone.ttf")).rejects.toThrow("/gone.ttf: status 404");
  // A `blob:` address isn't http, so its first failure is thrown on.
  reached.mockRejectedValueOnce(new TypeError("Failed to fetch"));
  await expect(fetchFile("blob:gone")).rejects.toThrow("Failed to fetch");
});
