import { execFileSync } from "node:child_process";
import { chromium } from "playwright";
import { createServer } from "vite";

/**
 * Runs the `measure` function that a module exports in real Chromium, where drawing and text cost
 * what they cost the user, and gives its result. The path counts from the project's root.
 */
export async function runInBrowser<Result>(modulePath: string): Promise<Result> {
  const server = await createServer({
    configFile: false,
    logLevel: "error",
    cacheDir: "node_modules/.vite-bench",
    server: { port: 0, watch: null, hmr: false },
  });
  await server.listen();
  const browser = await chromium.launch({
    executablePath:
      process.env["ZENTARRO_BROWSER"] ??
      execFileSync("which", ["chromium"], { encoding: "utf8" }).trim(),
  });
  try {
    const page = await browser.newPage();
    const address = server.resolvedUrls!.local[0]!;
    await page.route("**/bench", (route) =>
      route.fulfill({ contentType: "text/html", body: "<!doctype html>" }),
    );
    await page.goto(`${address}bench`);
    return (await page.evaluate(
      `import("/${modulePath}").then((module) => module.measure())`,
    )) as Result;
  } finally {
    await browser.close();
    await server.close();
  }
}
