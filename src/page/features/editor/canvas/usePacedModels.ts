import { useEffect, useState } from "react";
import type { RenderResources } from "#render/RenderResources.ts";

/** A picture of a 3D device that takes longer holds up the pointer. */
const SLOW_MS = 30;
/** How long after the last picture a device counts as being turned. */
const PAUSE_MS = 400;

interface PacedModels {
  /** The same resources, with 3D devices that keep up. */
  readonly paced: (resources: RenderResources) => RenderResources;
  /** Rises when what was drawn coarsely is to be drawn anew. */
  readonly refinements: number;
}

/**
 * Lets 3D devices follow a drag on machines that draw them slowly, as those without a graphics card
 * do: while a device is turned its pictures are coarse, and a fine one follows.
 */
export function usePacedModels(): PacedModels {
  const [refinements, setRefinements] = useState(0);
  const [pacing] = useState(() => createPacing(() => setRefinements((before) => before + 1)));
  useEffect(() => pacing.stop, [pacing]);
  return { paced: pacing.paced, refinements };
}

function createPacing(onPause: () => void) {
  let lastSlow = -Infinity;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const deviceModel = (
    resources: RenderResources,
    request: Parameters<RenderResources["deviceModel"]>[0],
  ) => {
    const start = performance.now();
    const isHurried = start - lastSlow < PAUSE_MS;
    const picture = resources.deviceModel({ ...request, isHurried });
    const end = performance.now();
    const isCoarse =
      picture instanceof OffscreenCanvas && picture.width < Math.floor(request.pixelSize.width);
    if (isCoarse || end - start > SLOW_MS) lastSlow = end;
    if (isCoarse) {
      clearTimeout(timer);
      timer = setTimeout(onPause, PAUSE_MS);
    }
    return picture;
  };
  return {
    paced: (resources: RenderResources): RenderResources => ({
      ...resources,
      deviceModel: (request) => deviceModel(resources, request),
    }),
    stop: () => clearTimeout(timer),
  };
}
