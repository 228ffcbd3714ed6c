/*
 * Runs the App Store Connect settings pane in a browser against a stubbed host. The stub keeps its
 * account in status and takes its answers to key imports and connection tests from the queues keys
 * and tests. A test therefore fills a queue before it clicks, then checks both what the page shows
 * and what the host has kept.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import type { AppStoreConnectStatus } from "#domain/appStoreConnect/AppStoreConnectStatus.ts";
import type { StoreResult } from "#domain/store/StoreResult.ts";
import "#page/ui/base.css";
import { AppStoreConnectSettingsPane } from "./AppStoreConnectSettingsPane.tsx";

/**
 * The account before anything is entered. It is also what clearing has to lead back to.
 */
const NONE: AppStoreConnectStatus = {
  issuerId: "",
  keyId: "",
  hasPrivateKey: false,
  isDemoMode: false,
};
/**
 * Serves as the answer to a refused key file as well as to a failed connection test.
 */
const REFUSAL = { ok: false, failure: { kind: "auth", message: "That's no key." } } as const;

/** What the host keeps. */
let status: AppStoreConnectStatus;
/** Its answers to a key file, in turn; null when the user picks none. */
let keys: ("imported" | "refused" | null)[];
/**
 * Answers to testConnection, taken from the front.
 */
let tests: StoreResult<string>[];

beforeEach(() => {
  status = NONE;
  keys = [];
  tests = [];
  // Builds a new object instead of changing the old one, so NONE stays as it is and a status
  // handed out earlier doesn't change under the page.
  const keep = async (next: Partial<AppStoreConnectStatus>) => (status = { ...status, ...next });
  // The components call host as a global. A new stub for each test also means that a spy set on
  // one doesn't carry over to the next.
  vi.stubGlobal("host", {
    appStoreConnect: {
      status: async () => status,
      setIdentifiers: (issuerId: string, keyId: string) => keep({ issuerId, keyId }),
      importKey: async () => {
        const answer = keys.shift();
        if (answer !== "imported") return answer === "refused" ? REFUSAL : null;
        return { ok: true, value: await keep({ hasPrivateKey: true }) };
      },
      removeKey: () => keep({ hasPrivateKey: false }),
      // Demo mode outlives clearing, as it isn't a credential.
      clearCredentials: () => keep({ ...NONE, isDemoMode: status.isDemoMode }),
      setDemoMode: (isDemoMode: boolean) => keep({ isDemoMode }),
      testConnection: async () => tests.shift(),
      exportUploadLog: async () => {
        throw new Error("The disk is full.");
      },
    },
  });
});

test("the ids and the key are kept as they are given, and the connection is tested", async () => {
  const screen = await render(<AppStoreConnectSettingsPane />);
  const button = (name: string) => screen.getByRole("button", { name });
  const setup = screen.getByRole("status").first();
  // The title and the count are neighbouring spans, so their text runs together without a space.
  // The four steps are the issuer ID, the key ID, the private key and a passed test.
  await expect.element(setup).toHaveTextContent(/^Finish setup0 of 4 complete/);
  await expect.element(button("Test Connection")).toBeDisabled();
  await expect.element(button("Clear Credentials…")).toBeDisabled();

  // The spaces and small letters are deliberate: the host must end up with "ABCDE12345", as
  // checked below.
  await screen.getByLabelText("Key ID").fill(" abcde12345 ");
  await expect.element(button("Clear Credentials…")).toBeEnabled();
  await screen.getByLabelText("Issuer ID").fill("57246542");
  await expect.element(screen.getByText("Issuer ID should be a UUID.")).toBeVisible();
  await screen.getByLabelText("Issuer ID").fill("57246542-96fe-1a63-e053-0824d011072a");
  expect(status).toMatchObject({
    issuerId: "57246542-96fe-1a63-e053-0824d011072a",
    keyId: "ABCDE12345",
  });

  // One answer for each of the three clicks: nothing picked, a refused file, an imported key.
  keys.push(null, "refused", "imported");
  await button("Import .p8 File…").click();
  await button("Import .p8 File…").click();
  await expect.element(screen.getByRole("alert")).toHaveTextContent("That's no key.");
  await button("Import .p8 File…").click();
  // Both ids and the key count, the test doesn't yet: 3 of 4.
  await expect.element(setup).toHaveTextContent(/^Ready to test3 of 4 complete/);

  tests.push(REFUSAL, { ok: true, value: "Connected." });
  await button("Test Connection").click();
  await expect.element(screen.getByText("That's no key.")).toBeVisible();
  await button("Test Connection").click();
  await expect.element(setup).toHaveTextContent(/^Connected4 of 4 complete/);
  // Two steps are lost, not one: "ABC" is no valid key ID, and the passed test no longer counts
  // for changed ids. The issuer ID and the private key remain.
  await screen.getByLabelText("Key ID").fill("ABC");
  await expect.element(setup).toHaveTextContent(/^Finish setup2 of 4 complete/);

  const field = screen.getByLabelText("Key ID").element() as HTMLInputElement;
  field.focus();
  // Puts the caret after the "A". If it jumped to the end once "x" had become "X", the result
  // would be "AXBCY" instead of "AXYBC".
  field.setSelectionRange(1, 1);
  await userEvent.keyboard("xy");
  expect(status.keyId).toBe("AXYBC");

  await button("Clear Credentials…").click();
  // The name also matches the pane's own "Clear Credentials…" button, so the last match is the one
  // in the dialog.
  await button("Clear Credentials").last().click();
  await expect.element(setup).toHaveTextContent(/^Finish setup0 of 4 complete/);
  expect(status).toEqual(NONE);
});

test("the demo can be tested without a key, and a log that can't be saved says why", async () => {
  const screen = await render(<AppStoreConnectSettingsPane />);
  await screen.getByRole("switch", { name: "Enable demo mode" }).click();
  tests.push({ ok: true, value: "Connected (Demo Mode)." });
  await screen.getByRole("button", { name: "Test Connection" }).click();
  await expect.element(screen.getByText("Connected (Demo Mode).")).toBeVisible();
  // A passed test doesn't turn the title into "Connected" while demo mode is on.
  await expect.element(screen.getByRole("status").first()).toHaveTextContent(/^Demo mode/);

  await screen.getByRole("button", { name: "Save Upload Log…" }).click();
  await expect.element(screen.getByRole("alert")).toHaveTextContent("The disk is full.");
});

test("a key that the keyring holds back isn't asked for anew", async () => {
  const kept = { ...NONE, hasPrivateKey: true };
  // Holds the resolver of the latest status call, so the test decides when the host answers and
  // can look at the page while it waits.
  let answer: (next: AppStoreConnectStatus) => void = () => undefined;
  vi.spyOn(host.appStoreConnect, "status").mockImplementation(
    () => new Promise((resolve) => (answer = resolve)),
  );
  const screen = await render(<AppStoreConnectSettingsPane />);
  const waiting = screen.getByText(/^Waiting for your keyring/);
  await expect.element(waiting).toBeVisible();
  // The key exists but can't be read: the page must show the failure and still say "Imported".
  answer({ ...kept, keyFailure: "Unlock the keyring." });
  await expect.element(screen.getByRole("alert")).toHaveTextContent("Unlock the keyring.");
  await expect.element(screen.getByText("Imported", { exact: true })).toBeVisible();

  await screen.getByRole("button", { name: "Try Again" }).click();
  await expect.element(waiting).toBeVisible();
  answer(kept);
  await expect.element(screen.getByText("Imported", { exact: true })).toBeVisible();
  // This check doesn't wait, so it comes after "Imported" is visible, when the new status has been
  // drawn.
  expect(screen.getByRole("alert").elements()).toEqual([]);
});

test("the key, which can't be downloaded again, goes only once its user has said so", async () => {
  // Set before rendering, because the pane asks the host for the status when it appears.
  status = { ...NONE, hasPrivateKey: true };
  const screen = await render(<AppStoreConnectSettingsPane />);
  const question = screen.getByRole("alertdialog");
  await screen.getByRole("button", { name: "Remove" }).click();
  await question.getByRole("button", { name: "Cancel" }).click();
  expect(status.hasPrivateKey).toBe(true);
  await screen.getByRole("button", { name: "Remove" }).click();
  // Searched within the dialog, since the pane has a "Remove" button of its own.
  await question.getByRole("button", { name: "Remove" }).click();
  await expect.poll(() => status.hasPrivateKey).toBe(false);
});
