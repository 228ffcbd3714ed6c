import type { ShapeEdit } from "../store/shapeActions.ts";

/**
 * How the controls of a panel change the shapes that they show. The edit runs on each shape as the
 * viewed language shows it at that moment. `continuous` marks the ticks of a drag, which make one
 * undo step together.
 */
export type ShapeUpdate = (edit: ShapeEdit, continuous?: boolean) => void;
