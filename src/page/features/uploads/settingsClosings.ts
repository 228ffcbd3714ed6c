import { createStore } from "zustand/vanilla";

/** How often the settings have closed: an account that an upload misses may have been added in them. */
export const settingsClosings = createStore(() => 0);
