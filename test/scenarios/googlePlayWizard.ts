/** The wizard for Google Play, as a user goes through it with the mouse. */
import type { Page } from "playwright";

export async function openWizard(page: Page): Promise<void> {
  await page.getByRole("button", { name: "Export options" }).click();
  await page.getByRole("menuitem", { name: "Upload to Google Play…" }).click();
}

/** Goes on from the package name. */
export async function continueToPlan(page: Page): Promise<void> {
  await page.getByRole("button", { name: "Next" }).click();
  await page.getByText("1 on Google Play").first().waitFor();
}

export async function upload(page: Page): Promise<void> {
  await page.getByRole("button", { name: "Upload", exact: true }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Upload" }).click();
}
