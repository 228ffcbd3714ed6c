/*
 * Turns an agent's gradient argument into a full config by layering: defaults first, then the
 * parsed stops, then the settings that were given, so an omitted one keeps its default.
 */
import { newId } from "#domain/core/newId.ts";
import { GradientConfig, GRADIENT_TYPES } from "#domain/document/fills/GradientConfig.ts";
import type { MCPArguments } from "../MCPArguments.ts";
import { MCPToolError } from "../MCPToolError.ts";
import { given } from "./given.ts";

/** The gradient that an argument describes. Its stops keep the order in which they were sent. */
export function parseGradient(args: MCPArguments, key: string): GradientConfig | undefined {
  const gradient = args.object(key);
  if (!gradient) return undefined;
  const stops = gradient.objectArray("stops") ?? [];
  // Absent stops count as an empty list and fail here too.
  if (stops.length < 2) throw MCPToolError.invalidArgument(key, "needs at least 2 stops");
  return {
    ...GradientConfig.make(),
    stops: stops.map((stop) => {
      const colorData = stop.color("color");
      const location = stop.number("location");
      // Compared with undefined because a location of 0 is valid and would fail a plain truth
      // test.
      if (!colorData || location === undefined) {
        throw MCPToolError.invalidArgument(key, "each stop needs color and location");
      }
      return { id: newId(), colorData, location };
    }),
    ...given({
      angle: gradient.number("angle"),
      gradientType: gradient.oneOf("type", GRADIENT_TYPES),
      centerX: gradient.number("center_x"),
      centerY: gradient.number("center_y"),
    }),
  };
}
