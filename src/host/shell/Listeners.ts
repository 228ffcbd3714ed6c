/** Functions that wait for named events. */
export class Listeners<Event extends string> {
  readonly #waiting = new Map<Event, Set<() => void>>();

  /** Returns a function that stops listening. */
  on(event: Event, listener: () => void): () => void {
    // A function of its own for each call, so that one listener can wait twice.
    const entry = (): void => {
      listener();
    };
    const entries = this.#waiting.get(event) ?? new Set();
    this.#waiting.set(event, entries.add(entry));
    return () => entries.delete(entry);
  }

  emit(event: Event): void {
    // A copy: listeners that join meanwhile wait for the next event.
    const entries = new Set(this.#waiting.get(event));
    for (const entry of entries) entry();
  }
}
