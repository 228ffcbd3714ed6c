/** The parts of the browser's older file system that its types leave out. */
interface OldFileSystem {
  webkitRequestFileSystem(
    temporary: 0,
    size: number,
    done: (system: FileSystem) => void,
    fail: (error: unknown) => void,
  ): void;
}
interface WritableEntry extends FileSystemEntry {
  createWriter(
    done: (writer: EventTarget & { write(data: Blob): void }) => void,
    fail: (error: unknown) => void,
  ): void;
}

/**
 * A folder of files by their paths, as a drop hands it over. It belongs to the browser: only a real
 * drop gives one of the disk.
 */
export async function writtenFolder(
  files: Iterable<readonly [path: string, content: Blob]>,
): Promise<FileSystemDirectoryEntry> {
  const { root } = await new Promise<FileSystem>((resolve, reject) =>
    (window as unknown as OldFileSystem).webkitRequestFileSystem(0, 1e7, resolve, reject),
  );
  for (const [path, content] of files) {
    const folders = path.split("/").slice(0, -1);
    for (const depth of folders.keys()) {
      const folder = folders.slice(0, depth + 1).join("/");
      await new Promise((resolve, reject) =>
        root.getDirectory(folder, { create: true }, resolve, reject),
      );
    }
    const file = await new Promise<FileSystemEntry>((resolve, reject) =>
      root.getFile(path, { create: true }, resolve, reject),
    );
    await new Promise((resolve, reject) =>
      (file as WritableEntry).createWriter((writer) => {
        writer.addEventListener("writeend", resolve);
        writer.write(content);
      }, reject),
    );
  }
  return root;
}
