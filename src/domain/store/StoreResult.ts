import { StoreCallError } from "./StoreCallError.ts";
import type { StoreFailure, StoreName } from "./StoreCallError.ts";

/** How the result of a store call crosses from the host to the page. */
export type StoreResult<T> =
  | { readonly ok: true; readonly value: T }
  | { readonly ok: false; readonly failure: StoreFailure };

export const StoreResult = { of, unwrap };

/** Any error but the store's is a fault of the program, and stays one. */
async function of<T>(call: () => Promise<T>): Promise<StoreResult<T>> {
  try {
    return { ok: true, value: await call() };
  } catch (error) {
    if (error instanceof StoreCallError) return { ok: false, failure: error.failure };
    throw error;
  }
}

function unwrap<T>(result: StoreResult<T>, store: StoreName): T {
  if (result.ok) return result.value;
  throw new StoreCallError(result.failure, store);
}
