import { useEffect, useState } from "react";
import { onSnapshotsReturn } from "#render/devices3d/orderSnapshot.ts";
import type { RenderResources } from "#render/RenderResources.ts";
import { createModelPacing } from "./createModelPacing.ts";

interface PacedModels {
  /** The same resources, with 3D devices that keep up with a drag. */
  readonly paced: (resources: RenderResources) => RenderResources;
  /** Rises when a better picture of a device is there to be drawn. */
  readonly refinements: number;
}

export function usePacedModels(): PacedModels {
  const [refinements, setRefinements] = useState(0);
  const [refine] = useState(() => () => setRefinements((before) => before + 1));
  const [pacing] = useState(() => createModelPacing(refine));
  useEffect(() => onSnapshotsReturn(refine), [refine]);
  useEffect(() => pacing.start(), [pacing]);
  return { paced: pacing.paced, refinements };
}
