import { takeOut } from "#domain/core/takeOut.ts";
import type { Question, ShownQuestion } from "./shellMessages.ts";

/** Questions that the page shows to the user. One that the page forgets is answered for it. */
export class Questions {
  readonly #ask: (question: ShownQuestion) => void;
  readonly #open = new Map<
    number,
    { settle(answer: unknown): void; readonly forgotten: unknown }
  >();
  #lastId = 0;

  constructor(ask: (question: ShownQuestion) => void) {
    this.#ask = ask;
  }

  async ask<Answer>(question: Question, forgotten: Answer): Promise<Answer> {
    const id = ++this.#lastId;
    return await new Promise((resolve) => {
      this.#open.set(id, { settle: (answer) => resolve(answer as Answer), forgotten });
      this.#ask({ id, ...question });
    });
  }

  take(id: unknown, answer: unknown): void {
    takeOut(this.#open, Number(id))?.settle(answer);
  }

  /** The page is gone, and its dialogs with it. */
  forget(): void {
    const open = [...this.#open.values()];
    this.#open.clear();
    for (const { settle, forgotten } of open) settle(forgotten);
  }
}
