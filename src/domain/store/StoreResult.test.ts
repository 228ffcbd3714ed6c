/*
 * Follows a failed store call across the border between host and page: `StoreResult.of` turns the
 * error into data and `unwrap` throws it anew. It also checks which text goes to the user and
 * which to reports.
 */
import { expect, test } from "vitest";
import { Wording } from "../core/Wording.ts";
import { APP_STORE_CONNECT, GOOGLE_PLAY, StoreCallError } from "./StoreCallError.ts";
import type { StoreFailure } from "./StoreCallError.ts";
import { StoreResult } from "./StoreResult.ts";

test("a store's failure crosses as data and is thrown again with its fields", async () => {
  const failure = { kind: "http", status: 404, message: "Demo screenshot not found" } as const;
  const result = await StoreResult.of(() =>
    Promise.reject(new StoreCallError(failure, APP_STORE_CONNECT)),
  );
  // The clone stands for the crossing, which only plain data survives. The result doesn't carry
  // the store's name, so `unwrap` is told it again.
  const error = thrownBy(() => StoreResult.unwrap(structuredClone(result), APP_STORE_CONNECT));
  expect(error).toMatchObject({
    message: "App Store Connect returned 404: Demo screenshot not found",
    httpStatus: 404,
    failure,
  });
});

test("a fault of the program stays one", async () => {
  const call = () => Promise.reject(new TypeError("x is not a function"));
  // An error of another class is rethrown by `of` instead of becoming a failed result.
  await expect(StoreResult.of(call)).rejects.toThrow(TypeError);
});

test.each<[StoreFailure, string]>([
  [{ kind: "decoding", message: "no JSON" }, "Response decoding failed: no JSON"],
  [
    { kind: "transport", transport: "other", message: "Invalid request URL." },
    "Invalid request URL.",
  ],
])("%o reads %s", (failure, message) => {
  expect(new StoreCallError(failure, GOOGLE_PLAY)).toMatchObject({
    message,
    httpStatus: undefined,
  });
});

test("a connection that breaks is told to the user, and its technical reason to reports", () => {
  const failure = {
    kind: "transport",
    transport: "ambiguous",
    message: "other side closed",
  } as const;
  const error = new StoreCallError(failure, GOOGLE_PLAY);
  // `message` keeps the technical reason, while `wording` holds the sentence for the user.
  expect(error.message).toBe("other side closed");
  expect(Wording.english(error.wording)).toBe("The connection to Google Play failed.");
});

function thrownBy(call: () => unknown): unknown {
  try {
    call();
  } catch (error) {
    return error;
  }
  // Stands outside the `try`, so this error isn't caught and returned as if the call had thrown
  // it.
  throw new Error("nothing was thrown");
}
