/*
 * Drives the settings pane in a browser against a stubbed host. The host keeps one account status
 * per test, which clearing the key and switching the demo rewrite, while imports and connection
 * tests answer from queues that a test fills before it presses the button. The setup status text
 * is the main thing checked, from unfinished through ready to connected and back.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import type { GooglePlayAccountStatus } from "#domain/googlePlay/GooglePlayAccountStatus.ts";
import type { StoreResult } from "#domain/store/StoreResult.ts";
import "#page/ui/base.css";
import { GooglePlaySettingsPane } from "./GooglePlaySettingsPane.tsx";

const NONE: GooglePlayAccountStatus = { hasServiceAccount: false, isDemoMode: false };
const KEY = { ...NONE, hasServiceAccount: true, clientEmail: "uploads@example.com" };

/** Answers of the host, in turn. */
let imports: (StoreResult<GooglePlayAccountStatus> | null)[];
let tests: StoreResult<string>[];

beforeEach(() => {
  imports = [];
  tests = [];
  let status = NONE;
  // The assignment is also the arrow's value, so a handler stores the new status and answers with
  // it in one go.
  const keep = (next: GooglePlayAccountStatus) => (status = next);
  vi.stubGlobal("host", {
    googlePlay: {
      status: async () => status,
      // Leaves status untouched, so what the pane shows after an import has to come from the
      // answer itself.
      importKey: async () => imports.shift(),
      clearKey: async () => keep({ ...NONE, isDemoMode: status.isDemoMode }),
      setDemoMode: async (isDemoMode: boolean) => keep({ ...status, isDemoMode }),
      testConnection: async () => tests.shift(),
    },
  });
});

test("a key is imported, tested, replaced and removed", async () => {
  const screen = await render(<GooglePlaySettingsPane />);
  const press = (name: string) => screen.getByRole("button", { name }).click();
  const setup = screen.getByRole("status").first();
  // Text content joins the title and the count without a space, hence "setup0".
  await expect.element(setup).toHaveTextContent(/^Finish setup0 of 2 complete/);
  await expect.element(screen.getByRole("button", { name: "Test Connection" })).toBeDisabled();

  const refusal = { ok: false, failure: { kind: "auth", message: "That's no key." } } as const;
  // Taken in this order by four presses: null, which changes nothing, a refusal, a key, and the
  // same key again for "Replace…".
  imports.push(null, refusal, { ok: true, value: KEY }, { ok: true, value: KEY });
  await press("Import .json File…");
  await press("Import .json File…");
  await expect.element(screen.getByRole("alert")).toHaveTextContent("That's no key.");
  await press("Import .json File…");
  await expect.element(setup).toHaveTextContent(/^Ready to test1 of 2 complete/);
  await expect.element(screen.getByText("uploads@example.com")).toBeVisible();

  tests.push(refusal, { ok: true, value: "Connected." });
  await press("Test Connection");
  await expect.element(screen.getByText("That's no key.")).toBeVisible();
  await press("Test Connection");
  await expect.element(setup).toHaveTextContent(/^Connected2 of 2 complete/);
  await press("Replace…");
  // Even an equal key drops the passed test, so the count falls from 2 to 1.
  await expect.element(setup).toHaveTextContent(/^Ready to test1 of 2 complete/);

  await press("Clear Credentials…");
  await press("Remove");
  await expect.element(setup).toHaveTextContent(/^Finish setup/);
  expect(screen.getByRole("button", { name: "Clear Credentials…" }).elements()).toEqual([]);
});

test("the demo can be tested without a key", async () => {
  const screen = await render(<GooglePlaySettingsPane />);
  await screen.getByRole("switch", { name: "Enable demo mode" }).click();
  tests.push({ ok: true, value: "Connected (Demo Mode)." });
  await screen.getByRole("button", { name: "Test Connection" }).click();
  await expect.element(screen.getByText("Connected (Demo Mode).")).toBeVisible();
  // Demo mode wins over the test that has just passed: the status doesn't say "Connected".
  await expect.element(screen.getByRole("status").first()).toHaveTextContent(/^Demo mode/);
});
