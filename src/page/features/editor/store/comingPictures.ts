/** What a picture can change: a row or, as "row/part", one thing in it. */
export type PicturePlace = string;

/** What the user has brought, and is still being decoded. */
interface Coming {
  readonly place: PicturePlace;
  /** The last undo step when it was asked for, or what has come by itself on top of that. */
  after: unknown;
}

/**
 * Pictures on their way to their step. Each takes the time of its decoding, and lands behind earlier ones
 * that it can meet: their place is then as if all had been there at once. Until then the user can give it up.
 */
export function createComingPictures(lastStep: () => unknown) {
  /** The latest last, each with its end. */
  const coming = new Map<Coming, Promise<void>>();
  /** The one whose step runs. */
  let landing: Coming | undefined;

  /** Runs the step on what was read, unless that was nothing or was given up. The result ends with it. */
  function bring<Value>(
    place: PicturePlace,
    reading: Promise<Value | undefined>,
    step: (read: Value) => void,
  ): Promise<void> {
    const own: Coming = { place, after: lastStep() };
    const earlier = [...coming].filter(([other]) => meet(other.place, place));
    async function land(): Promise<void> {
      const read = await reading;
      if (read === undefined) coming.delete(own);
      await Promise.allSettled(earlier.map(([, end]) => end));
      if (read === undefined || !coming.has(own)) return;
      landing = own;
      try {
        step(read);
      } finally {
        landing = undefined;
      }
    }
    const landed = land().finally(() => coming.delete(own));
    coming.set(own, landed);
    return landed;
  }

  /** Gives up what was brought last, if nothing has been done since. */
  function giveUpLast(): boolean {
    const last = [...coming.keys()].at(-1);
    return last !== undefined && last.after === lastStep() && coming.delete(last);
  }

  /** Runs a change that comes by itself: to what was asked for behind it, it doesn't count as done since. */
  function notCounting(change: () => void): void {
    const before = lastStep();
    change();
    const asked = [...coming.keys()];
    const behind = landing ? asked.slice(asked.indexOf(landing) + 1) : asked;
    for (const each of behind) if (each.after === before) each.after = lastStep();
  }

  return {
    bring,
    giveUpLast,
    notCounting,
    isBusy: (): boolean => coming.size > 0,
    settled: async (): Promise<void> => {
      await Promise.allSettled(coming.values());
    },
  };
}

/** Whether one lies in the other. */
function meet(one: PicturePlace, other: PicturePlace): boolean {
  return `${one}/`.startsWith(`${other}/`) || `${other}/`.startsWith(`${one}/`);
}
