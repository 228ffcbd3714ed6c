/** Opens the application: `npm start`. */
import { build, prepare, run } from "./prepare.js";

prepare();
process.exitCode = build() ? run(process.execPath, "dist/host/main.js") : 1;
