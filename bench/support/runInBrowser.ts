import { openBrowser } from "../../scripts/openBrowser.ts";

/**
 * Runs the `measure` function that a module exports in real Chromium, where drawing and text cost
 * what they cost the user, and gives its result. The path counts from the project's root.
 */
export async function runInBrowser<Result>(modulePath: string): Promise<Result> {
  // React as the application has it: its checks for developers cost more than the work itself.
  process.env["NODE_ENV"] = "production";
  const browser = await openBrowser();
  try {
    const page = await browser.openPage();
    return (await page.evaluate(
      `import("/${modulePath}").then((module) => module.measure())`,
    )) as Result;
  } finally {
    await browser.close();
  }
}
