import type { FileCopy } from "#domain/canvas/FileCopy.ts";
import { ImageResources, type PictureSource } from "#domain/document/ImageResources.ts";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { Edit } from "#domain/document/UndoHistory.ts";
import { pngData } from "#page/lib/imageFiles.ts";
import type { EditorHost, NewPicture } from "./EditorHost.ts";
import type { FileQueue } from "./fileQueue.ts";

/** A picture that a step has placed, and what its place showed before. */
export interface PlacedPicture {
  readonly fileName: string;
  readonly picture: NewPicture;
  readonly before: PictureSource;
}

interface UnwrittenOptions {
  readonly host: EditorHost;
  readonly files: FileQueue;
  /** Changes the document and all its steps. */
  readonly revise: (edit: Edit) => void;
  readonly onWritten: () => void;
  /** The disk has refused a picture, which is tried again with the next save. */
  readonly onRefused: (error: unknown) => void;
}

export type UnwrittenFiles = ReturnType<typeof createUnwrittenFiles>;

/**
 * The files that the document names and the disk doesn't have yet. A step chooses new names and is done;
 * its files follow, one after another. Meanwhile they are drawn from what they are made of, and a save
 * writes what they stand for: what the place showed before, or the source of a copy.
 */
export function createUnwrittenFiles(options: UnwrittenOptions) {
  const { host, files, revise, onWritten, onRefused } = options;
  /** What each name stands for, which may be another of them. */
  const standIns = new Map<string, PictureSource>();
  const pictures = new Map<string, Blob>();
  let isRefused = false;

  function write(placed: readonly PlacedPicture[]): void {
    for (const { fileName, picture, before } of placed) {
      standIns.set(fileName, before);
      pictures.set(fileName, picture.file);
      host.showUnwritten?.(fileName, picture);
    }
    void files.add(writePictures);
  }

  /** One after another, so that one picture's bytes at most are in memory. */
  async function writePictures(): Promise<void> {
    for (const [fileName, file] of pictures) {
      try {
        await host.writeResource(fileName, await pngData(file));
      } catch (error) {
        isRefused = true;
        // The others go first the next time.
        pictures.delete(fileName);
        pictures.set(fileName, file);
        onRefused(error);
        return;
      }
      end([fileName]);
    }
    isRefused = false;
  }

  /** Copies files, from another project if one is named. False when some of the copies can't be made. */
  async function copy(copies: readonly FileCopy[], sourceProjectId?: string): Promise<boolean> {
    if (copies.length === 0) return true;
    let missing: string[] = [];
    for (const { from, to } of copies) {
      standIns.set(to, sourceProjectId === undefined ? { fileName: from } : {});
      host.showUnwritten?.(to, { fileName: from, projectId: sourceProjectId });
    }
    await files.add(async () => {
      const written = await host.copyResources(copies, sourceProjectId).catch((error: unknown) => {
        console.error("Image files could not be copied for a duplicate", error);
        return [] as string[];
      });
      missing = copies.map(({ to }) => to).filter((name) => !written.includes(name));
      end(written);
      if (missing.length > 0) giveUp(missing);
    });
    return missing.length === 0;
  }

  function end(fileNames: readonly string[]): void {
    for (const fileName of fileNames) {
      standIns.delete(fileName);
      pictures.delete(fileName);
      host.showUnwritten?.(fileName, undefined);
    }
    onWritten();
  }

  /** There will be no such files: what they stand for takes their place wherever they are named. */
  function giveUp(fileNames: readonly string[]): void {
    const others = new Map(fileNames.map((name) => [name, standIns.get(name) ?? {}]));
    for (const [name, { fileName = "" }] of standIns) {
      const other = others.get(fileName);
      if (other) standIns.set(name, other);
    }
    const { clipboard } = host;
    clipboard.copied = ImageResources.replaced(clipboard.copied, others);
    revise((document) => ImageResources.replaced(document, others));
    end(fileNames);
  }

  function standIn(fileName: string): PictureSource {
    const source = standIns.get(fileName) ?? {};
    return source.fileName !== undefined && standIns.has(source.fileName)
      ? standIn(source.fileName)
      : source;
  }

  /** The document as it can be saved now: it names no file that isn't there. */
  function savable(document: ProjectData): ProjectData {
    const names = Array.from(standIns.keys(), (name) => [name, standIn(name)] as const);
    return ImageResources.replaced(document, new Map(names));
  }

  return {
    write,
    copy,
    /** With the next save. */
    tryAgain: (): void => {
      if (isRefused) void files.add(writePictures);
    },
    /** Whether the disk has refused a picture of the document. */
    hasRefused: (document: ProjectData): boolean => isRefused && savable(document) !== document,
    savable,
    /** The files that others stand for: they stay until those are written. */
    standIns: (): readonly string[] =>
      [...standIns.values()].flatMap(({ fileName }) => fileName ?? []),
  };
}
