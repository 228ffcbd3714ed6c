import { createStore } from "zustand/vanilla";

/** Counts the changes of the project library, so that whoever shows it reads it again. */
export const libraryVersion = createStore(() => 0);

export function libraryChanged(): void {
  libraryVersion.setState((version) => version + 1);
}
