/** What AI agents see of the page: the open project and the shell's navigation. */
import type { Project } from "#domain/project/Project.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";
import type { EditorStore } from "../editor/store/EditorStore.ts";

export interface OpenProject {
  readonly project: Project;
  readonly store: EditorStore;
  readonly loader: ResourceLoader;
}

interface McpApp {
  /** Set by the project screen while it shows a loaded project. */
  open: OpenProject | undefined;
  /** Set by the shell while it is mounted. */
  navigate: ((project: Project | undefined) => Promise<void>) | undefined;
  renamed: ((project: Project) => void) | undefined;
}

const OPEN_TIMEOUT_MS = 15_000;
const listeners = new Set<() => void>();
let open: OpenProject | undefined;

export const mcpApp: McpApp = {
  get open() {
    return open;
  },
  set open(next) {
    open = next;
    for (const listener of listeners) listener();
  },
  navigate: undefined,
  renamed: undefined,
};

/** Resolves once the project is open on screen. */
export function whenOpen(projectId: string): Promise<OpenProject> {
  return new Promise((resolve, reject) => {
    const end = () => {
      clearTimeout(timer);
      listeners.delete(check);
    };
    const check = () => {
      if (open?.project.id !== projectId) return;
      end();
      resolve(open);
    };
    const timer = setTimeout(() => {
      end();
      reject(new Error("The project didn't open in time"));
    }, OPEN_TIMEOUT_MS);
    listeners.add(check);
    check();
  });
}
