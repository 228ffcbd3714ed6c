/** How often a page is asked for a sign of life, and how many it may miss before it hangs. */
const CHECK_MS = 5000;
const MISSED_CHECKS = 6;

/** Tells once a page has answered nothing for half a minute. Returns a function that stops. */
export function watchForHang(ask: () => Promise<unknown>, onHang: () => void): () => void {
  let missed = 0;
  // Checks are counted, not time: while the machine sleeps there are none.
  const timer = setInterval(() => {
    if (missed === MISSED_CHECKS) {
      missed = 0;
      onHang();
      return;
    }
    missed += 1;
    ask().then(
      () => {
        missed = 0;
      },
      () => undefined,
    );
  }, CHECK_MS);
  return () => {
    clearInterval(timer);
  };
}
