/** What the user has brought, and is still being decoded. */
interface Coming {
  readonly rowId: string;
  /** The last undo step when it was asked for, or what has come by itself on top of that. */
  after: unknown;
}

/**
 * Pictures on their way to their step. Each takes the time of its decoding, and lands behind those of its
 * row that were asked for earlier: the row is then as if all had been there at once. Until then the user
 * can give it up.
 */
export function createComingPictures(lastStep: () => unknown) {
  /** The latest last, each with its end. */
  const coming = new Map<Coming, Promise<void>>();
  /** What an agent brought last to each row, or still does. */
  const agents = new Map<string, Promise<unknown>>();

  /** Runs the step on what was read, unless that was nothing or was given up. The result ends with it. */
  function bring<Value>(
    rowId: string,
    reading: Promise<Value | undefined>,
    step: (read: Value) => void,
  ): Promise<void> {
    const own: Coming = { rowId, after: lastStep() };
    const last = [...coming].findLast(([other]) => other.rowId === rowId)?.[1];
    const earlier = Promise.allSettled([last, agents.get(rowId)]);
    async function land(): Promise<void> {
      const read = await reading;
      if (read === undefined) coming.delete(own);
      await earlier;
      if (read !== undefined && coming.delete(own)) step(read);
    }
    const landed = land().finally(() => coming.delete(own));
    coming.set(own, landed);
    return landed;
  }

  /** Has what the user brings to the row from now on land behind that of an agent. */
  function letPrecede(rowId: string, landing: Promise<unknown>): void {
    agents.set(rowId, landing);
  }

  /** Gives up what was brought last, if nothing has been done since. */
  function giveUpLast(): boolean {
    const last = [...coming.keys()].at(-1);
    return last !== undefined && last.after === lastStep() && coming.delete(last);
  }

  /** Runs a change that comes by itself: it doesn't count as done since. */
  function notCounting(change: () => void): void {
    const before = lastStep();
    change();
    for (const each of coming.keys()) if (each.after === before) each.after = lastStep();
  }

  return {
    bring,
    letPrecede,
    giveUpLast,
    notCounting,
    isBusy: (): boolean => coming.size > 0,
    settled: async (): Promise<void> => {
      await Promise.allSettled(coming.values());
    },
  };
}
