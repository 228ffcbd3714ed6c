/** The settings of showcase sheets and their background picture, in the data folder. */
import { mkdir, rm } from "node:fs/promises";
import { join } from "node:path";
import { createSerialQueue } from "#domain/core/createSerialQueue.ts";
import type { StoredShowcaseSettings } from "#shared/services/exportServices.ts";
import { readPlainFile } from "../files/readPlainFile.ts";
import { readPlainText } from "../files/readPlainText.ts";
import { writeFileAtomic } from "../files/writeFileAtomic.ts";

const inTurn = createSerialQueue();

/** A background of null removes the stored picture, an absent one leaves it. */
export function saveShowcaseSettings(
  dataFolder: string,
  config: string,
  background?: Uint8Array | null,
): Promise<void> {
  const files = showcaseFiles(dataFolder);
  return inTurn(async () => {
    await mkdir(files.folder, { recursive: true });
    if (background) await writeFileAtomic(files.background, background);
    if (background === null) await rm(files.background, { force: true });
    await writeFileAtomic(files.config, config);
  });
}

/** Sees every save asked for before. */
export function loadShowcaseSettings(dataFolder: string): Promise<StoredShowcaseSettings> {
  const files = showcaseFiles(dataFolder);
  return inTurn(async () => {
    const [config, background] = await Promise.all([
      readPlainText(files.config).catch(() => null),
      readPlainFile(files.background).catch(() => null),
    ]);
    return { config, background };
  });
}

function showcaseFiles(dataFolder: string) {
  const folder = join(dataFolder, "showcase");
  return {
    folder,
    config: join(folder, "ShowcaseSettings.json"),
    background: join(folder, "ShowcaseBackground.png"),
  };
}
