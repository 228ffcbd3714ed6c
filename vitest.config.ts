import { playwright } from "@vitest/browser-playwright";
import react from "@vitejs/plugin-react";
import { defineConfig } from "vitest/config";
import { findBrowser } from "./src/host/shell/browser/findBrowser.js";

export default defineConfig({
  test: {
    // A busy machine needs its time to start one.
    browser: { connectTimeout: 600_000 },
    projects: [
      {
        test: {
          name: "node",
          environment: "node",
          include: ["{src,scripts}/**/*.test.ts", "test/*.test.ts"],
          exclude: ["**/*.browser.test.*"],
          setupFiles: "test/plainHost.ts",
          // Many flush files, which waits for a disk that other programs keep busy.
          testTimeout: 30_000,
          hookTimeout: 30_000,
          expect: { poll: { timeout: 20_000 } },
        },
      },
      {
        plugins: [react()],
        // Found before the first test runs: a package met later would reload the page under a test.
        optimizeDeps: {
          entries: ["src/page/**/*.tsx", "src/render/**/*.ts"],
          include: ["react/jsx-dev-runtime", "react-dom/client", "vitest-browser-react"],
        },
        test: {
          name: "browser",
          include: ["{src,scripts}/**/*.browser.test.{ts,tsx}"],
          setupFiles: "test/plainHost.ts",
          // A busy machine draws its frames late.
          testTimeout: 60_000,
          expect: { poll: { timeout: 30_000 } },
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({ launchOptions: { executablePath: findBrowser() } }),
            instances: [{ browser: "chromium" }],
          },
        },
      },
      {
        test: {
          name: "application",
          include: ["test/scenarios/**/*.test.ts"],
          globalSetup: "test/scenarios/buildApplication.ts",
          testTimeout: 180_000,
          hookTimeout: 180_000,
          expect: { poll: { timeout: 60_000 } },
          // Each runs a browser of its own, after all other tests.
          maxWorkers: 4,
          sequence: { groupOrder: 1 },
        },
      },
    ],
  },
});
