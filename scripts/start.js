/** Opens the application: `npm start`. */
import { build, prepare, run } from "./prepare.js";

// Uploads pass a company's proxy, and trust its certificates: Node.js knows both, from some version on.
process.env["NODE_USE_ENV_PROXY"] ??= "1";
process.env["NODE_USE_SYSTEM_CA"] ??= "1";
prepare();
process.exitCode = build() ? run(process.execPath, ["dist/host/main.js"]) : 1;
