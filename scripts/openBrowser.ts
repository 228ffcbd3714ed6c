import { fileURLToPath } from "node:url";
import { chromium } from "playwright";
import type { Page } from "playwright";
import { createServer } from "vite";
import { findBrowser } from "#host/shell/browser/findBrowser.js";
import { MODEL_SCHEME } from "#shared/resourceUrls.ts";

export interface ModuleBrowser {
  /** An empty page that can import the project's modules by their path from its root. */
  openPage(): Promise<Page>;
  close(): Promise<void>;
}

/** Real Chromium, beside a server that compiles the modules for it. */
export async function openBrowser(): Promise<ModuleBrowser> {
  // As users have it: what React does for its developers makes it several times slower.
  process.env["NODE_ENV"] ??= "production";
  const server = await createServer({
    configFile: false,
    logLevel: "error",
    cacheDir: "node_modules/.vite-pages",
    oxc: { jsx: { development: false } },
    server: { port: 0, watch: null, hmr: false },
  });
  await server.listen();
  const browser = await chromium.launch({
    executablePath: findBrowser(),
    // 3D drawing without a graphics card.
    args: ["--enable-unsafe-swiftshader"],
  });
  return {
    async openPage() {
      const page = await browser.newPage();
      await page.route("**/empty", (route) =>
        route.fulfill({ contentType: "text/html", body: "<!doctype html>" }),
      );
      await page.route(`**/${MODEL_SCHEME}/model/*`, (route) => {
        const fileName = new URL(route.request().url()).pathname.split("/").at(-1);
        const path = new URL(`../resources/device-models/${fileName}`, import.meta.url);
        return route.fulfill({ path: fileURLToPath(path) });
      });
      await page.goto(`${server.resolvedUrls!.local[0]!}empty`);
      return page;
    },
    async close() {
      await browser.close();
      await server.close();
    },
  };
}
