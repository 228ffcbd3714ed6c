import { useSyncExternalStore } from "react";
import type { CustomFontRegistry } from "#domain/fonts/CustomFontRegistry.ts";
import { useEditor } from "../EditorContext.ts";

/** The project's own font faces, as they come and go. */
export function useFontRegistry(): CustomFontRegistry {
  const { subscribeFontRegistry, fontRegistry } = useEditor();
  return useSyncExternalStore(subscribeFontRegistry, fontRegistry);
}
