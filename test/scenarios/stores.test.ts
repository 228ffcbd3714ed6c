import { writeFile } from "node:fs/promises";
import path from "node:path";
import { expect, onTestFinished, test } from "vitest";
import type { Host } from "#shared/Host.ts";
import { pngImage } from "#test/drawing/pngImage.ts";
import { AppStoreConnectStandIn } from "#test/stores/AppStoreConnectStandIn.ts";
import { untilTestEnds } from "#test/stores/untilTestEnds.ts";
import { openWizard as openAppStoreWizard } from "./appStoreWizard.ts";
import { openWizard as openPlayWizard } from "./googlePlayWizard.ts";
import { startApplication } from "./startApplication.ts";

declare const host: Host;

test("a key is imported, a drawn screenshot waits on disk, and the store is reached", async () => {
  const store = await untilTestEnds(AppStoreConnectStandIn.start());
  const application = await startApplication({ stores: { appStoreConnect: store } });
  onTestFinished(() => application.dispose());
  const { page, userFolder } = application;
  // Lies in the application's own folder, which `dispose` removes with the rest.
  await writeFile(path.join(userFolder, "key.p8"), store.credentials.privateKeyPem);
  const removed = await page.evaluate(() => host.appStoreConnect.removeKey());
  expect(removed.hasPrivateKey).toBe(false);
  // Not awaited yet: it settles only once the file dialog is answered below, so waiting here would
  // block the test.
  const imported = page.evaluate(() => host.appStoreConnect.importKey());
  const folder = page.getByRole("textbox", { name: "Folder" });
  await folder.fill(userFolder);
  await folder.press("Enter");
  const files = page.getByRole("listbox", { name: "Choose the .p8 private key" });
  await files.selectOption("key.p8");
  await files.press("Enter");
  expect(await imported).toMatchObject({ ok: true, value: { hasPrivateKey: true } });
  expect(await page.evaluate(() => host.appStoreConnect.testConnection())).toEqual({
    ok: true,
    value: "Connected. No apps found on this account yet.",
  });

  // White and opaque, with four bytes for each pixel: 100 × 50 × 4 = 20,000.
  const { bytes } = await pngImage(new Uint8Array(100 * 50 * 4).fill(255), 100, 50);
  const preview = await page.evaluate(
    async (file) => {
      // A screenshot is stored within a session, and what the store step returns is the handle by
      // which its previews are asked for.
      const session = await host.appStoreConnect.beginScreenshotSession();
      const image = { format: "png", bytes: new Uint8Array(file) } as const;
      const staged = await host.appStoreConnect.storeScreenshot(session, image);
      if (!staged.ok) throw new Error(staged.failure.message);
      const sizes = [240, 40].map(async (edge) => {
        const png = await host.appStoreConnect.screenshotPreview(staged.value, edge);
        const { width, height } = await createImageBitmap(
          new Blob([png as Uint8Array<ArrayBuffer>]),
        );
        return [width, height];
      });
      return await Promise.all(sizes);
    },
    [...bytes],
  );
  // The edge limits the longer side and doesn't enlarge: 240 leaves 100 × 50 as it is, while 40
  // scales by 0.4 to 40 × 20.
  expect(preview).toEqual([
    [100, 50],
    [40, 20],
  ]);
});

// The second entry of each case runs in the page, so it can use just its argument and the page's
// `host`.
test.each([
  [
    "App Store Connect",
    (isOn: boolean): Promise<unknown> => host.appStoreConnect.setDemoMode(isOn),
    openAppStoreWizard,
    "App Store Connect API key required",
    "App",
  ],
  [
    "Google Play",
    (isOn: boolean): Promise<unknown> => host.googlePlay.setDemoMode(isOn),
    openPlayWizard,
    "Google Play service account required",
    "Package name",
  ],
])(
  "the wizard for %s goes on once the settings close with an account, or by hand",
  async (store, setDemoMode, open, missing, next) => {
    const application = await startApplication();
    onTestFinished(() => application.dispose());
    const { page } = application;
    await page.getByRole("button", { name: "New Project" }).first().click();
    await page.getByRole("textbox", { name: "Project name" }).press("Enter");
    await open(page);
    // The settings open over a wizard that has already found no account, so going on takes a
    // change that it notices.
    await page.getByRole("heading", { name: missing }).waitFor();
    await page.keyboard.press("Control+,");
    const settings = page.getByRole("dialog", { name: "Settings" });
    await settings.getByRole("button", { name: store }).click();
    await settings.getByRole("switch", { name: "Enable demo mode" }).click();
    // Waits until the switch shows as on, so that the settings don't close before the demo mode is
    // set.
    await settings.getByRole("switch", { name: "Enable demo mode", checked: true }).waitFor();
    await page.keyboard.press("Escape");
    await settings.waitFor({ state: "hidden" });
    // Nobody pressed Next: closing the settings was enough.
    await page.getByLabel(next, { exact: true }).waitFor();

    await page.getByRole("button", { name: "Cancel" }).click();
    await page.evaluate(setDemoMode, false);
    await open(page);
    await page.getByRole("heading", { name: missing }).waitFor();
    // This time the mode changes without the settings being opened, so the user goes on with Next.
    await page.evaluate(setDemoMode, true);
    await page.getByRole("button", { name: "Next" }).click();
    await page.getByLabel(next, { exact: true }).waitFor();
  },
);
