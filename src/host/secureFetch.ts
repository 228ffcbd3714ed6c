import { once } from "node:events";
import { Worker } from "node:worker_threads";

/** Older versions of Node.js trust their own certificates only, and have them at hand. */
const READ_CERTIFICATES = `require("node:tls").getCACertificates?.("default")`;

let areRead: Promise<unknown> | undefined;

/**
 * `fetch` that doesn't hold up the rest. At its first secure connection Node.js reads all certificates
 * that the system trusts, which takes seconds on some Macs; here a thread has read them before.
 */
export const secureFetch: typeof fetch = async (...request) => {
  // Without the thread they are read all the same, only later.
  await (areRead ??= readCertificates().catch(() => undefined));
  return await fetch(...request);
};

async function readCertificates(): Promise<void> {
  await once(new Worker(READ_CERTIFICATES, { eval: true, execArgv: [] }), "exit");
}
