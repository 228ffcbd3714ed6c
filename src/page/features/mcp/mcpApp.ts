/** What AI agents see of the page: the open project and the shell's navigation. */
import { type Project, sameId } from "#domain/project/Project.ts";
import type { OpenProject } from "../editor/openProject.ts";

interface McpApp {
  /** Set by the shell while a project's editor shows. */
  open: OpenProject | undefined;
  /** These are set while the shell is mounted. */
  navigate:
    | ((project: Project | undefined, mayLeave?: () => boolean) => Promise<boolean>)
    | undefined;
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

/** What the editor shows, if it is this project. */
export function inEditor(projectId: string): OpenProject | undefined {
  return open && sameId(open.project.id, projectId) ? open : undefined;
}

/** Resolves once the project is open on screen; fails at once with the reason that the signal gives. */
export function whenOpen(projectId: string, signal?: AbortSignal): Promise<OpenProject> {
  return new Promise((resolve, reject) => {
    const end = () => {
      clearTimeout(timer);
      listeners.delete(check);
      signal?.removeEventListener("abort", giveUp);
    };
    const giveUp = () => {
      end();
      reject(signal?.reason);
    };
    const check = () => {
      const shown = inEditor(projectId);
      if (!shown) return;
      end();
      resolve(shown);
    };
    const timer = setTimeout(() => {
      end();
      reject(new Error("The project didn't open in time"));
    }, OPEN_TIMEOUT_MS);
    listeners.add(check);
    signal?.addEventListener("abort", giveUp);
    check();
  });
}
