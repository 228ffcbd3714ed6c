import { createContext, useContext } from "react";
import type { EditorStore } from "./store/EditorStore.ts";

/** What the open editor hands to every panel below it. */
export interface EditorServices {
  readonly store: EditorStore;
}

export const EditorContext = createContext<EditorServices | undefined>(undefined);

export function useEditor(): EditorServices {
  const services = useContext(EditorContext);
  if (!services) throw new Error("useEditor outside an open project");
  return services;
}
