import type { RenderResources } from "../RenderResources.ts";
import { emptyRequests } from "../resources/ResourceRequests.ts";
import { collectTemplateResources } from "../templates/collectTemplateResources.ts";
import type { TemplateRenderInput } from "../templates/TemplateRenderInput.ts";

interface LoadedModels {
  /** The screenshot without the captures that are in the devices' pictures already. */
  readonly input: TemplateRenderInput;
  /** The pictures of its 3D devices, by the ids of their shapes. */
  readonly models: ReadonlyMap<string, ImageBitmap>;
  /** The captures that failed to load. */
  readonly missing: readonly string[];
}

/**
 * The page keeps the pictures of 3D devices for all screenshots and languages that show them.
 *
 * @param scale pixels to a model unit
 */
export async function loadModels(
  input: TemplateRenderInput,
  resources: RenderResources,
  scale: number,
): Promise<LoadedModels> {
  const { deviceModels } = collectTemplateResources(input, scale, true);
  const images = new Set(
    [...deviceModels].flatMap(({ screenshotFileName = [] }) => screenshotFileName),
  );
  if (deviceModels.size > 0) await resources.load({ ...emptyRequests(), images, deviceModels });
  const models = new Map(
    [...deviceModels].flatMap((request) => {
      const picture = resources.deviceModel(request);
      return picture ? [[request.shapeId, picture] as const] : [];
    }),
  );
  const shapes = input.row.shapes.map((shape) =>
    models.has(shape.id) ? { ...shape, screenshotFileName: undefined } : shape,
  );
  return {
    input: models.size > 0 ? { ...input, row: { ...input.row, shapes } } : input,
    models,
    missing: [...images].filter((fileName) => !resources.image(fileName)),
  };
}
