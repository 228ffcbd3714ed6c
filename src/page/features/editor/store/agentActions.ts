import type { ProjectData } from "#domain/document/ProjectData.ts";
import { MCPToolError } from "#domain/mcp/MCPToolError.ts";
import type { Direction } from "./createUndo.ts";
import type { Editing } from "./editing.ts";
import { TextEdit } from "./TextEdit.ts";

export interface AgentEdit<Result> {
  readonly data: ProjectData;
  readonly result: Result;
  readonly writeFiles: () => Promise<void>;
}

/** Runs anew when the user has edited the document meanwhile. */
type Stage<Result> = (document: ProjectData) => AgentEdit<Result> | Promise<AgentEdit<Result>>;

/** Agents edit the open project while its user works in it. */
export function createAgentActions(editing: Editing) {
  const { get, host, files, keepTyped, land, step } = editing;

  function requireOpen(): void {
    if (get().isLeft) {
      throw MCPToolError.expected("The project was closed in the app before this was done");
    }
  }

  /** One undo step. Its files are written first; when that fails, nothing of it stays. */
  async function applyAgentEdit<Result>(actionName: string, stage: Stage<Result>): Promise<Result> {
    // A field shows others' words at once, in the middle of its user's.
    if (!get().textEdit && host.isInField?.()) await host.idleHands?.();
    let edit = await inTurn(() => tryEdit(actionName, stage, false));
    while (!edit) {
      await host.idleHands?.();
      edit = await inTurn(() => tryEdit(actionName, stage, true));
    }
    return edit.result;
  }

  /** Fails with the task. */
  function inTurn<Value>(task: () => Promise<Value>): Promise<Value> {
    return new Promise((resolve, reject) => {
      void files.add(() => task().then(resolve, reject));
    });
  }

  /** None when it has new words for a text in which the user types: they wait for a pause. */
  async function tryEdit<Result>(actionName: string, stage: Stage<Result>, mayReword: boolean) {
    requireOpen();
    // What the user has typed so far counts.
    let document = keepTyped();
    for (;;) {
      const edit = await stage(document);
      await edit.writeFiles();
      requireOpen();
      const { document: current, textEdit } = get();
      if (current === document) {
        const isReworded = textEdit && TextEdit.isReworded(textEdit, document, edit.data);
        const isTyped = TextEdit.written(document, textEdit) !== document;
        if (isReworded && (isTyped || !mayReword)) return undefined;
        land(actionName, () => (isTyped ? TextEdit.written(edit.data, textEdit) : edit.data));
        return edit;
      }
      document = current;
    }
  }

  /** An undo or redo, once the user neither types nor drags: the step's name, if there was one. */
  async function travel(direction: Direction): Promise<string | undefined> {
    // Another agent's edit that was asked for before it counts.
    do {
      await files.settled();
      await host.idleHands?.();
    } while (files.isBusy());
    requireOpen();
    const { document, textEdit } = get();
    if (TextEdit.written(document, textEdit) !== document) {
      // Taken back, it would be gone for good with his next key.
      throw MCPToolError.expected(
        "The user is writing a text in the app, so nothing was undone or redone. Try again later",
      );
    }
    keepTyped();
    return step(direction);
  }

  return { applyAgentEdit, travel };
}
