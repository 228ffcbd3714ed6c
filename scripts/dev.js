/**
 * Opens the application from its sources; the page follows their changes. A change of the host
 * takes effect with the next start.
 */
import { spawn } from "node:child_process";
import { once } from "node:events";
import { createServer as createNetServer } from "node:net";
import { prepare } from "./prepare.js";

prepare();
const { createBuilder, createServer } = await import("vite");

const builder = await createBuilder({ configFile: "vite.config.ts", logLevel: "warn" });
if (builder.environments.shellPage) await builder.build(builder.environments.shellPage);
// The page comes through the host; of changes it hears from the server itself, at this port.
const port = await freePort();
const server = await createServer({
  configFile: "vite.config.ts",
  // Only a build finds the window's icon, which lies outside the page's folder.
  plugins: [
    {
      name: "icon",
      transformIndexHtml: (html) => html.replace("../../", `/@fs/${process.cwd()}/`),
    },
  ],
  server: { host: "127.0.0.1", port, strictPort: true, hmr: { clientPort: port } },
});
await server.listen();

const host = spawn(process.execPath, ["--import", "tsx", "src/host/main.ts"], {
  stdio: "inherit",
  env: { ...process.env, ZENTARRO_PAGE_URL: `http://127.0.0.1:${port}` },
});
await once(host, "exit");
await server.close();

/** @returns {Promise<number>} */
async function freePort() {
  const probe = createNetServer().listen(0, "127.0.0.1");
  await once(probe, "listening");
  const address = /** @type {import("node:net").AddressInfo} */ (probe.address());
  await new Promise((resolve) => probe.close(resolve));
  return address.port;
}
