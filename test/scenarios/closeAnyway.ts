import type { RunningApplication } from "./startApplication.ts";

/** Closes the window in spite of what it asks first. */
export async function closeAnyway(application: RunningApplication): Promise<void> {
  await application.closeWindow();
  const button = application.page.getByRole("button", { name: "Close Anyway" });
  await button.waitFor();
  // The window can be gone before the browser has confirmed the click.
  await button.click().catch(() => undefined);
  await application.ended;
}
