import { APP_STORE_CONNECT } from "#domain/store/StoreCallError.ts";
import { StoreResult } from "#domain/store/StoreResult.ts";

/** The value of a call to the store; its failure is thrown as a `StoreCallError`. */
export async function unwrapped<T>(answer: Promise<StoreResult<T>>): Promise<T> {
  return StoreResult.unwrap(await answer, APP_STORE_CONNECT);
}
