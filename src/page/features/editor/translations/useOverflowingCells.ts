import { useEffect, useMemo, useState } from "react";
import type { ProjectData } from "#domain/document/records.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import { overflowingTranslations } from "#render/templates/textOverflow.ts";

const NONE: ReadonlySet<string> = new Set();

/** The translations that don't fit their boxes, as last measured. */
export function useOverflowingCells(
  document: ProjectData,
  loader: ResourceLoader,
): ReadonlySet<string> {
  const [cells, setCells] = useState(NONE);
  // Another project has other fonts.
  const known = useMemo(() => ({ loader, results: new WeakMap() }), [loader]);
  useEffect(() => {
    const superseded = new AbortController();
    const { signal } = superseded;
    const show = (measured: ReadonlySet<string>) => {
      if (!signal.aborted) setCells(measured);
    };
    overflowingTranslations(document, known.loader, known.results, signal).then(show, () =>
      show(NONE),
    );
    return () => superseded.abort();
  }, [document, known]);
  return cells;
}
