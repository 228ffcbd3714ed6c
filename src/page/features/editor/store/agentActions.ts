import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { Editing } from "./editing.ts";
import { TextEdit } from "./TextEdit.ts";

export interface AgentEdit<Result> {
  readonly data: ProjectData;
  readonly result: Result;
  readonly writeFiles: () => Promise<void>;
}

/** Runs anew on what the user has edited meanwhile, and gives what it adds the same ids each time. */
type Stage<Result> = (document: ProjectData) => AgentEdit<Result> | Promise<AgentEdit<Result>>;

/** Agents edit the open project while its user works in it. */
export function createAgentActions({ get, host, addFileWork, landing }: Editing) {
  /** The edit's files are written first, then it is one undo step. The project stays open until then. */
  function applyAgentEdit<Result>(actionName: string, stage: Stage<Result>): Promise<Result> {
    const result = landInTime(actionName, stage);
    const ended = () => true;
    get().flushAfter(result.then(ended, ended));
    return result;
  }

  /** An open text stays open; new words for it wait until its user pauses. */
  async function landInTime<Result>(actionName: string, stage: Stage<Result>): Promise<Result> {
    // A field shows others' words at once, in the middle of its user's.
    if (!get().textEdit && host.isInField?.()) await host.typingPause?.();
    let landed = await inTurn(() => tryToLand(actionName, stage, false));
    while (!landed) {
      await host.typingPause?.();
      landed = await inTurn(() => tryToLand(actionName, stage, true));
    }
    return landed.result;
  }

  function inTurn<Value>(task: () => Promise<Value>): Promise<Value> {
    return new Promise((resolve, reject) => {
      void addFileWork(() => task().then(resolve, reject));
    });
  }

  async function tryToLand<Result>(actionName: string, stage: Stage<Result>, mayReword: boolean) {
    // What the user has typed so far is a step of its own.
    landing().land("Edit Text", (data) => TextEdit.written(data, get().textEdit));
    const staged = new Map<ProjectData, AgentEdit<Result>>();
    const next = () =>
      landing()
        .documents()
        .find((document) => !staged.has(document));
    for (let document = next(); document; document = next()) {
      const edit = await stage(document);
      await edit.writeFiles();
      staged.set(document, edit);
    }
    const { document, textEdit } = get();
    const { data, result } = staged.get(document)!;
    if (textEdit && TextEdit.isReworded(textEdit, document, data)) {
      const isTyped = TextEdit.written(document, textEdit) !== document;
      if (isTyped || !mayReword) return undefined;
    }
    landing().land(actionName, (base) => staged.get(base)!.data);
    return { result };
  }

  return { applyAgentEdit };
}
