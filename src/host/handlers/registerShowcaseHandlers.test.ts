import { expect, test, vi } from "vitest";
import { ScriptedShell } from "#test/ScriptedShell.ts";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { registerShowcaseHandlers } from "./registerShowcaseHandlers.ts";

test("showcase settings are stored in the order asked, and loaded after that", async () => {
  const folder = await temporaryFolder();
  vi.stubEnv("ZENTARRO_DATA_DIR", folder);
  const shell = new ScriptedShell(folder);
  registerShowcaseHandlers(shell);
  const { host } = shell.openWindow();
  const picture = new Uint8Array([1, 2]);
  expect(await host.loadShowcaseSettings()).toEqual({ config: null, background: null });
  void host.saveShowcaseSettings("1", picture);
  void host.saveShowcaseSettings("2");
  const { config, background } = await host.loadShowcaseSettings();
  expect([config, ...background!]).toEqual(["2", 1, 2]);
  void host.saveShowcaseSettings("3", null);
  expect(await host.loadShowcaseSettings()).toEqual({ config: "3", background: null });
  vi.unstubAllEnvs();
});
