import type { DataStore } from "./saving.ts";

/**
 * Runs a step that comes while the user types: the open text stays open, with what is typed in it.
 * Were it closed, the next keys would go to the canvas, and delete the text.
 */
export function keepingText<Result>(
  { getState: get, setState: set }: Pick<DataStore, "getState" | "setState">,
  step: () => Result,
): Result {
  const { textEdit } = get();
  set({ textEdit: undefined });
  try {
    return step();
  } finally {
    set({ textEdit });
  }
}
