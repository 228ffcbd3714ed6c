/** What the user has brought, and is still being decoded. */
interface Coming {
  /** Where it goes, when a place holds only one. */
  readonly place: string | undefined;
  /** The last undo step when it was asked for. */
  readonly after: unknown;
}

/**
 * Pictures on their way to their step. Each takes the time of its decoding; until then the user can give
 * it up, or choose another for the same place.
 */
export function createComingPictures(lastStep: () => unknown) {
  const coming = new Set<Coming>();
  const running = new Set<Promise<void>>();

  /** Runs the step on what was read, unless that was given up. The result ends with it. */
  function bring<Value>(
    place: string | undefined,
    reading: Promise<Value>,
    step: (read: Value) => void,
  ): Promise<void> {
    for (const other of coming) {
      if (place !== undefined && other.place === place) coming.delete(other);
    }
    const own: Coming = { place, after: lastStep() };
    coming.add(own);
    const run = reading
      .then((read) => {
        if (coming.has(own)) step(read);
      })
      .finally(() => {
        coming.delete(own);
        running.delete(run);
      });
    running.add(run);
    return run;
  }

  /** Gives up what was brought last, if nothing has been done since. */
  function giveUpLast(): boolean {
    const last = [...coming].at(-1);
    if (!last || last.after !== lastStep()) return false;
    return coming.delete(last);
  }

  return {
    bring,
    giveUpLast,
    settled: async (): Promise<void> => {
      await Promise.allSettled(running);
    },
  };
}
