/** The pictures of 3D devices drawn last, so that a pose is rendered once. */
const SNAPSHOT_CACHE_COUNT = 160;
const SNAPSHOT_CACHE_BYTES = 256 * 1024 * 1024;

/** The least recently used first. */
const snapshots = new Map<string, ImageBitmap>();
let totalBytes = 0;

export function cachedSnapshot(key: string): ImageBitmap | undefined {
  const snapshot = snapshots.get(key);
  if (snapshot) {
    snapshots.delete(key);
    snapshots.set(key, snapshot);
  }
  return snapshot;
}

/** Keeps the snapshot of a key that has none, whatever its size, and drops older ones for it. */
export function storeSnapshot(key: string, snapshot: ImageBitmap): void {
  snapshots.set(key, snapshot);
  totalBytes += byteSize(snapshot);
  for (const [oldestKey, oldest] of snapshots) {
    const fits = snapshots.size <= SNAPSHOT_CACHE_COUNT && totalBytes <= SNAPSHOT_CACHE_BYTES;
    if (fits || oldestKey === key) return;
    // Not closed: a drawing that has loaded it may still be about to begin.
    snapshots.delete(oldestKey);
    totalBytes -= byteSize(oldest);
  }
}

function byteSize({ width, height }: ImageBitmap): number {
  return width * height * 4;
}
