import { CustomFont } from "#domain/fonts/CustomFont.ts";
import { fontAliases, fontFamilyAliases, fontInstanceAliases } from "#domain/fonts/fontAliases.ts";
import { fontFileFaces, type FontFileFace } from "#domain/fonts/fontFileFaces.ts";
import type { FontNames } from "#domain/fonts/FontNames.ts";
import { fontsWithoutATable } from "#domain/fonts/fontsWithoutATable.ts";
import { FontResources, type FontResourceFile } from "#domain/fonts/FontResources.ts";
import { fetchFile } from "../resources/fetchFile.ts";

/** One font file of a project and the faces made from it. */
export class ProjectFontFile {
  readonly faces: FontFace[] = [];
  /** The names by which its faces can be asked for, also those that aren't made yet. */
  readonly names: string[] = [];
  readonly customFonts: CustomFont[] = [];
  /** Where it was read. It tells the content, too: another one has another address. */
  address = "";
  /** Absent unless the whole file was read. */
  record?: FontResourceFile;

  readonly #fileName: string;
  readonly #onFace: (face: FontFace) => void;
  readonly #instances = new Map<string, () => Promise<void>>();

  /** `onFace` is called with each face once it can be drawn with. */
  constructor(fileName: string, onFace: (face: FontFace) => void) {
    this.#fileName = fileName;
    this.#onFace = onFace;
  }

  /** Reads the file and makes its faces; what it made before a failure stays. */
  async register(address: string): Promise<void> {
    try {
      const { blob, version } = await fetchFile(address);
      this.address = `${address}#${version ?? ""}`;
      const bytes = new Uint8Array(await blob.arrayBuffer());
      const fonts: FontNames[] = [];
      for (const face of fontFileFaces(bytes)) {
        fonts.push(face.names);
        await this.#registerFace(face);
      }
      this.record = FontResources.file(this.#fileName, fonts);
    } catch (error) {
      console.warn(`Font ${this.#fileName} could not be loaded`, error);
    }
  }

  /** Makes the face of a variable font's named instance, the first time it is asked for. */
  async registerInstance(name: string): Promise<void> {
    await this.#instances.get(name)?.();
  }

  async #registerFace({ names, buffer }: FontFileFace): Promise<void> {
    this.names.push(...fontAliases(names));
    const style = names.italic ? "italic" : "normal";
    let font = buffer;
    const addFaces = async (aliases: Iterable<string>, weight: string): Promise<void> => {
      // The browser decodes a font once for all faces with the same address.
      const address = URL.createObjectURL(new Blob([font]));
      try {
        const faces = Array.from(aliases, (alias) =>
          new FontFace(alias, `url(${address})`, { weight, style }).load(),
        );
        for (const face of await Promise.all(faces)) {
          this.faces.push(face);
          this.#onFace(face);
        }
      } finally {
        URL.revokeObjectURL(address);
      }
    };
    const addFamily = () => addFaces(fontFamilyAliases(names), names.weight);
    await addFamily().catch(async (error: unknown) => {
      const accepted = await withoutRefusedTable(buffer);
      if (!accepted) throw error;
      font = accepted;
      await addFamily();
    });
    for (const [alias, weight] of fontInstanceAliases(names)) {
      let job: Promise<void> | undefined;
      this.#instances.set(alias, () => {
        job ??= addFaces([alias], String(weight)).catch((error: unknown) =>
          console.warn(`Font ${alias} could not be loaded`, error),
        );
        return job;
      });
    }
    this.customFonts.push(...CustomFont.facesOf(this.#fileName, names));
  }
}

/** A font that the browser takes once one of its tables is gone; none when it refuses that, too. */
async function withoutRefusedTable(font: Uint8Array): Promise<Uint8Array<ArrayBuffer> | undefined> {
  for (const rest of fontsWithoutATable(font)) {
    const isAccepted = await new FontFace("Trial", rest).load().then(
      () => true,
      () => false,
    );
    if (isAccepted) return rest;
  }
  return undefined;
}
