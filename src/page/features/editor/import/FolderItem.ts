/** A folder that the user dropped or picked, as one tree whichever way it came. */

interface Item {
  readonly name: string;
  /** Begins behind the dropped or picked folder, whose own is empty, with "/" between its parts. */
  readonly path: string;
}

export interface Folder extends Item {
  readonly kind: "folder";
  readonly children: () => Promise<readonly FolderItem[]>;
}

export interface FolderFile extends Item {
  readonly kind: "file";
  readonly file: () => Promise<File>;
}

export type FolderItem = Folder | FolderFile;

/** Reads each folder only when it is asked for its children. */
export function droppedFolder(entry: FileSystemDirectoryEntry, path = ""): Folder {
  return {
    kind: "folder",
    name: entry.name,
    path,
    children: async () =>
      (await entriesOf(entry)).map((child): FolderItem => {
        const childPath = joined(path, child.name);
        if (child.isDirectory) return droppedFolder(child as FileSystemDirectoryEntry, childPath);
        const file = () => fileOf(child as FileSystemFileEntry);
        return { kind: "file", name: child.name, path: childPath, file };
      }),
  };
}

/** The reader hands out a hundred entries at most, and nothing once all are read. */
async function entriesOf(folder: FileSystemDirectoryEntry): Promise<FileSystemEntry[]> {
  const reader = folder.createReader();
  const nextBatch = () =>
    new Promise<FileSystemEntry[]>((resolve, reject) => reader.readEntries(resolve, reject));
  const entries: FileSystemEntry[] = [];
  for (let batch = await nextBatch(); batch.length > 0; batch = await nextBatch()) {
    entries.push(...batch);
  }
  return entries;
}

function fileOf(entry: FileSystemFileEntry): Promise<File> {
  return new Promise((resolve, reject) => entry.file(resolve, reject));
}

interface PickedNode {
  readonly folders: Map<string, PickedNode>;
  readonly files: File[];
}

/** The tree of a folder picker's flat list. Folders without files don't appear in it. */
export function pickedFolder(files: readonly File[]): Folder {
  const root = emptyNode();
  for (const file of files) {
    // The first part is the picked folder itself, the last the file.
    const folders = file.webkitRelativePath.split("/").slice(1, -1);
    folders.reduce(childNode, root).files.push(file);
  }
  return pickedItem(files[0]?.webkitRelativePath.split("/")[0] ?? "", "", root);
}

function emptyNode(): PickedNode {
  return { folders: new Map(), files: [] };
}

function childNode({ folders }: PickedNode, name: string): PickedNode {
  const node = folders.get(name) ?? emptyNode();
  folders.set(name, node);
  return node;
}

function pickedItem(name: string, path: string, { folders, files }: PickedNode): Folder {
  const children = [
    ...Array.from(folders, ([child, node]) => pickedItem(child, joined(path, child), node)),
    ...files.map((file): FolderFile => {
      const { name: child } = file;
      return { kind: "file", name: child, path: joined(path, child), file: async () => file };
    }),
  ];
  return { kind: "folder", name, path, children: async () => children };
}

function joined(path: string, name: string): string {
  return path === "" ? name : `${path}/${name}`;
}
