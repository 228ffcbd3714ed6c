import { createSerialQueue } from "#domain/core/createSerialQueue.ts";

/** Every write to the project library is one step here, so that no two ever interleave. */
export const serially = createSerialQueue();
