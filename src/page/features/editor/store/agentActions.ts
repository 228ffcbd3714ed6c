import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { Editing } from "./editing.ts";
import { isSameText } from "./isSameText.ts";

export interface AgentEdit<Result> {
  readonly data: ProjectData;
  readonly result: Result;
  readonly writeFiles: () => Promise<void>;
}

type Stage<Result> = (document: ProjectData) => AgentEdit<Result> | Promise<AgentEdit<Result>>;

/** Agents edit the open project while its user works in it. */
export function createAgentActions({ get, set, addFileWork, apply }: Editing) {
  /** The edit's files are written first, then it is one undo step. */
  function applyAgentEdit<Result>(actionName: string, stage: Stage<Result>): Promise<Result> {
    return new Promise((resolve, reject) => {
      void addFileWork(() => land(actionName, stage).then(resolve, reject));
    });
  }

  async function land<Result>(actionName: string, stage: Stage<Result>): Promise<Result> {
    // What the user has typed so far is a step of its own.
    keepingTextEdit(get().commitTextEdit);
    const base = get().document;
    const { data, result, writeFiles } = await stage(base);
    const { textEdit } = get();
    if (textEdit && !isSameText(textEdit, base, data)) set({ textEdit: undefined });
    await writeFiles();
    // The user has edited something meanwhile, which the staged document lacks.
    if (get().document !== base) return land(actionName, stage);
    keepingTextEdit(() => {
      set({ textEdit: undefined });
      apply(actionName, () => data);
    });
    return result;
  }

  /** Were it closed, the next keys that the user types would go to the canvas, and delete the text. */
  function keepingTextEdit(step: () => void): void {
    const { textEdit } = get();
    step();
    set({ textEdit });
  }

  return { applyAgentEdit };
}
