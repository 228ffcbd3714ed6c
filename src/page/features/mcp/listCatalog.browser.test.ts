/*
 * Asks for catalogs by the same entry that agents' calls take, and checks the frames that fit a
 * size and the order of the font names.
 */
import { afterEach, expect, test, vi } from "vitest";
import { runMcpCall } from "./runMcpCall.ts";

afterEach(() => vi.unstubAllGlobals());

const list = async (kind: string, args: Readonly<Record<string, unknown>> = {}) =>
  (await runMcpCall({ callId: "1", name: "list_catalog", arguments: { kind, ...args } }))
    .structuredContent;

test.each([
  ["2007x2853", "portrait"],
  ["2853x2007", "landscape"],
])("frames built for %s are %s", async (size, orientation) => {
  const { device_frames: frames } = (await list("device_frames", { size })) as {
    readonly device_frames: readonly object[];
  };
  // With an empty list the loop below would pass without checking anything.
  expect(frames.length).toBeGreaterThan(0);
  for (const frame of frames) {
    expect(frame).toMatchObject({ screen_orientation: orientation, screenshot_size: size });
  }
});

test("fonts are those of the system and those with a look-alike, each once", async () => {
  vi.stubGlobal("queryLocalFonts", async () => [{ family: "zeta" }, { family: "Futura" }]);
  // No project is open, so nothing is imported. `zeta` comes last because lower-case letters sort
  // behind upper-case ones.
  expect(await list("fonts")).toEqual({
    imported: [],
    system: ["Avenir Next", "Baskerville", "Futura", "Helvetica Neue", "Menlo", "SF Pro", "zeta"],
  });
});
