/**
 * Loaded into the application's host before its own code, by tests alone: lets the test into the
 * window's browser, beside the application. That browser does without its sandbox, as in all tests:
 * many containers have none.
 */
import childProcess from "node:child_process";
import { syncBuiltinESMExports } from "node:module";

const SWITCHES = ["--remote-debugging-port=0", "--no-sandbox", "--test-type"];

const { spawn } = childProcess;
childProcess.spawn =
  /** @type {typeof spawn} */ (
    /**
     * @param {string} program
     * @param {readonly string[]} values
     * @param {import("node:child_process").SpawnOptions} options
     */
    (program, values, options) => {
      const isWindow = values.includes("--remote-debugging-pipe");
      return spawn(program, isWindow ? [...values, ...SWITCHES] : values, options);
    }
  );
syncBuiltinESMExports();
