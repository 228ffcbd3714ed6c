import { drawingSurface } from "../drawingSurface.ts";

let answer: boolean | undefined;

/** Whether letters get soft edges: they have none where the system's font smoothing is off. */
export function areLettersSmooth(): boolean {
  return (answer ??= hasSoftEdges());
}

function hasSoftEdges(): boolean {
  const trial = drawingSurface(32, 32, { willReadFrequently: true });
  trial.font = "30px system-ui";
  trial.fillText("O", 2, 28);
  const opacities = trial.getImageData(0, 0, 32, 32).data.filter((_, index) => index % 4 === 3);
  return opacities.some((opacity) => opacity > 0 && opacity < 255);
}
