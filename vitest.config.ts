import { playwright } from "@vitest/browser-playwright";
import react from "@vitejs/plugin-react";
import { execFileSync } from "node:child_process";
import { defineConfig } from "vitest/config";

const browser =
  process.env["ZENTARRO_BROWSER"] ??
  execFileSync("which", ["chromium"], { encoding: "utf8" }).trim();

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: "node",
          environment: "node",
          include: ["src/**/*.test.ts", "scripts/**/*.test.ts"],
          exclude: ["**/*.browser.test.*"],
        },
      },
      {
        plugins: [react()],
        // Found before the first test runs: a package met later would reload the page under a test.
        optimizeDeps: {
          entries: ["src/renderer/**/*.tsx", "src/render/**/*.ts"],
          include: ["react/jsx-dev-runtime", "react-dom/client", "vitest-browser-react"],
        },
        test: {
          name: "browser",
          include: ["src/**/*.browser.test.{ts,tsx}"],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({ launchOptions: { executablePath: browser } }),
            instances: [{ browser: "chromium" }],
          },
        },
      },
    ],
  },
});
