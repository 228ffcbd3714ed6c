import { access } from "node:fs/promises";
import { copyFileAtomic } from "./writeFileAtomic.ts";

/**
 * A file of the target's name stays as it is. So a copy that was cut short must never have that
 * name: it would stay too.
 */
export async function copyIfAbsent(from: string, to: string): Promise<void> {
  const isPresent = await access(to).then(
    () => true,
    () => false,
  );
  if (!isPresent) await copyFileAtomic(from, to);
}
