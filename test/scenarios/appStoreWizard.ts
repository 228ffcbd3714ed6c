/** The wizard for App Store Connect, as a user goes through it with the mouse. */
import type { Page } from "playwright";
import type {
  AppStoreConnectStandIn,
  ShownScreenshot,
} from "#test/stores/AppStoreConnectStandIn.ts";

export async function openWizard(page: Page): Promise<void> {
  await page.getByRole("button", { name: "Export options" }).click();
  await page.getByRole("menuitem", { name: "Sync App Store Screenshots" }).click();
}

export const press = (page: Page, name: string) =>
  page.getByRole("button", { name, exact: true }).click();

/** The app is found by the project's name. */
export async function continueToPlan(page: Page): Promise<void> {
  await press(page, "Next");
  await page.getByRole("checkbox", { name: "iOS · Version 1.0" }).waitFor();
  await press(page, "Next");
  await press(page, "Continue");
  await page.getByText("1 on App Store").waitFor();
}

export async function upload(page: Page): Promise<void> {
  await press(page, "Upload");
  await page.getByRole("alertdialog").getByRole("button", { name: "Upload" }).click();
}

/** The file names of what a localization holds, by display type. */
export function heldScreenshots(
  store: AppStoreConnectStandIn,
  localizationId: string,
): Readonly<Record<string, readonly string[]>> {
  return Object.fromEntries(
    heldSets(store, localizationId).map(([displayType, screenshots]) => [
      displayType,
      screenshots.map(({ fileName }) => fileName),
    ]),
  );
}

/** What a localization holds, by display type. */
export function heldSets(
  store: AppStoreConnectStandIn,
  localizationId: string,
): readonly (readonly [displayType: string, screenshots: readonly ShownScreenshot[]])[] {
  const sets = store.resources
    .ofType("appScreenshotSets")
    .filter(({ relationships }) =>
      Object.values(relationships).some(({ id }) => id === localizationId),
    );
  return sets.map(({ id, attributes }) => [
    String(attributes["screenshotDisplayType"]),
    store.screenshots(id),
  ]);
}
