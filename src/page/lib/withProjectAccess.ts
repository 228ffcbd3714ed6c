/** The end of each project's last operation, by its id in upper case. Never rejects. */
const pending = new Map<string, Promise<unknown>>();

/**
 * Runs the body after every operation registered earlier on any of the projects has ended, so that
 * opening a project and an agent's writes to its files never overlap. Don't call it inside itself for
 * the same project: it would wait for ever.
 */
export function withProjectAccess<Result>(
  projectIds: readonly string[],
  body: () => Promise<Result>,
): Promise<Result> {
  const ids = new Set(projectIds.map((id) => id.toUpperCase()));
  const earlier = [...ids].map((id) => pending.get(id)).filter((tail) => tail !== undefined);
  const run = Promise.all(earlier).then(body);
  const tail: Promise<unknown> = run
    .catch(() => {})
    .then(() => {
      for (const id of ids) if (pending.get(id) === tail) pending.delete(id);
    });
  for (const id of ids) pending.set(id, tail);
  return run;
}
