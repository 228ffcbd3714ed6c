import { openPlainFile } from "./openPlainFile.ts";

/** The whole content of a file that somebody named: it may be a pipe or a device, which are refused. */
export async function readPlainFile(path: string): Promise<Buffer> {
  const file = await openPlainFile(path);
  try {
    return await file.readFile();
  } finally {
    await file.close();
  }
}
