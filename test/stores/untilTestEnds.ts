import { onTestFinished } from "vitest";
import type { StandInServer } from "./StandInServer.ts";

/** Closes the store after the running test. */
export async function untilTestEnds<Store extends StandInServer>(
  start: Promise<Store>,
): Promise<Store> {
  const store = await start;
  onTestFinished(() => store.close());
  return store;
}
