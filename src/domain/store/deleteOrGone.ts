import { StoreCallError } from "./StoreCallError.ts";

/**
 * A deletion whose answer got lost is sent again, and then finds nothing: what it should delete is
 * gone all the same.
 */
export async function deleteOrGone(deletion: Promise<void>): Promise<void> {
  try {
    await deletion;
  } catch (error) {
    if (!(error instanceof StoreCallError) || error.httpStatus !== 404) throw error;
  }
}
