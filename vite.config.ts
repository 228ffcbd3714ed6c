import path from "node:path";
import react from "@vitejs/plugin-react";
import { defineConfig } from "vite";
import { licences } from "./scripts/licences.ts";

const folder = (name: string): string => path.resolve(import.meta.dirname, name);

/** Else a slow machine's first start tells how long each plugin took. */
const QUIET = { checks: { bundlerTimings: false } };

/** `vite build --app` makes the three programs of the application: page, shell's page code, host. */
export default defineConfig({
  root: folder("src/page"),
  cacheDir: folder("node_modules/.vite"),
  publicDir: false,
  plugins: [react(), licences()],
  builder: {},
  build: { rolldownOptions: QUIET },
  worker: { rolldownOptions: QUIET },
  environments: {
    client: {
      build: {
        outDir: folder("dist/page"),
        emptyOutDir: true,
        // Files stay files: the content policy lets no data addresses pass for fonts and scripts.
        assetsInlineLimit: 0,
        target: "chrome120",
        chunkSizeWarningLimit: 2000,
      },
    },
    shellPage: {
      consumer: "client",
      build: {
        outDir: folder("dist/shell"),
        emptyOutDir: true,
        target: "chrome120",
        rolldownOptions: {
          input: folder("src/host/shell/page/main.ts"),
          output: { format: "iife", entryFileNames: "page.js" },
        },
      },
    },
    host: {
      consumer: "server",
      // The keyring's library is a native one: it is loaded from the installed packages.
      resolve: { noExternal: true, external: ["@napi-rs/keyring"] },
      build: {
        outDir: folder("dist/host"),
        emptyOutDir: true,
        ssr: true,
        target: "node20",
        rolldownOptions: {
          input: [folder("src/host/main.ts"), folder("src/host/secrets/askKeyring.js")],
          output: { entryFileNames: "[name].js" },
        },
      },
    },
  },
});
