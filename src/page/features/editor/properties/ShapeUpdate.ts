import type { Continuous } from "../store/editing.ts";
import type { ShapeEdit } from "../store/shapeActions.ts";

/**
 * How the controls of a panel change the shapes that they show. The edit runs on each shape as the
 * viewed language shows it at that moment. `continuous` marks the ticks of a drag and the keystrokes of
 * a number, which make one undo step together.
 */
export type ShapeUpdate = (edit: ShapeEdit, continuous?: Continuous) => void;
