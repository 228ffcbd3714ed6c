import { GOOGLE_PLAY } from "#domain/store/StoreCallError.ts";
import { StoreResult } from "#domain/store/StoreResult.ts";

/** The value of a call to Google Play; its failure is thrown as a `StoreCallError`. */
export async function fromGooglePlay<T>(answer: Promise<StoreResult<T>>): Promise<T> {
  return StoreResult.unwrap(await answer, GOOGLE_PLAY);
}
