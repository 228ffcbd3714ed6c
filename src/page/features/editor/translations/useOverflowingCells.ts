/*
 * Measures which translations of a document overflow, in the background, and gives the component
 * the last known set until a newer measurement ends.
 */
import { useEffect, useState } from "react";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import { overflowingTranslations } from "#render/templates/textOverflow.ts";

const NONE: ReadonlySet<string> = new Set();

/** The translations that don't fit their boxes, as last measured. */
export function useOverflowingCells(
  document: ProjectData,
  loader: ResourceLoader,
): ReadonlySet<string> {
  const [cells, setCells] = useState(NONE);
  useEffect(() => {
    const superseded = new AbortController();
    const { signal } = superseded;
    // A run that was replaced or unmounted must not overwrite the newer set, nor empty it when it
    // rejects.
    const show = (measured: ReadonlySet<string>) => {
      if (!signal.aborted) setCells(measured);
    };
    overflowingTranslations(document, loader, signal).then(show, () => show(NONE));
    return () => superseded.abort();
  }, [document, loader]);
  return cells;
}
