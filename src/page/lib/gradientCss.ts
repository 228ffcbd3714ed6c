/** Gradients as CSS pictures, for swatches and the stop bar. */
import { CodableColor } from "#domain/document/fills/CodableColor.ts";
import { GradientConfig } from "#domain/document/fills/GradientConfig.ts";

export function gradientCss(config: GradientConfig): string {
  const stops = gradientStops(config);
  const center = `${config.centerX * 100}% ${config.centerY * 100}%`;
  switch (config.gradientType) {
    case "linear":
      return `linear-gradient(${config.angle}deg, ${stops})`;
    case "radial":
      return `radial-gradient(farthest-corner at ${center}, ${stops})`;
    case "angular":
      return `conic-gradient(from ${config.angle}deg at ${center}, ${stops})`;
  }
}

/** The same stops from left to right, whatever the fill's type and angle. */
export function horizontalGradientCss(config: GradientConfig): string {
  return `linear-gradient(to right, ${gradientStops(config)})`;
}

function gradientStops(config: GradientConfig): string {
  return GradientConfig.sorted(config)
    .stops.map((stop) => `${CodableColor.css(stop.colorData)} ${stop.location * 100}%`)
    .join(", ");
}
