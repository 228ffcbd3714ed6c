/*
 * Checks how a new language is created after a refusal, and which app info has its texts read.
 * Plain functions take the place of the store's calls.
 */
import { expect, test } from "vitest";
import { APP_STORE_CONNECT, StoreCallError } from "#domain/store/StoreCallError.ts";
import { AppStoreConnectVersionMetadata } from "./AppStoreConnectVersionMetadata.ts";
import type { ASCChanges } from "./ASCMetadataApi.ts";

test("a new language is sent with the texts that the store demands", async () => {
  // Records the texts of each attempt, so both the number of calls and their order can be checked.
  const tried: (ASCChanges | undefined)[] = [];
  const message = "You must provide a value for description and keywords";
  const createVersionLocalization = async (_: string, locale: string, texts?: ASCChanges) => {
    tried.push(texts);
    // Only a call without texts is refused. The retry picks its texts by the field names in this
    // message.
    if (!texts) throw new StoreCallError({ kind: "http", status: 409, message }, APP_STORE_CONNECT);
    return { id: "new", attributes: { locale } };
  };
  const create = (fallback: ASCChanges) =>
    AppStoreConnectVersionMetadata.createLocalization(
      { createVersionLocalization },
      "v1",
      "fr-FR",
      fallback,
    );
  await create({ description: "Notes", promotionalText: "Now" });
  // The message doesn't name promotionalText, so the second attempt leaves it out.
  expect(tried).toEqual([undefined, { description: "Notes" }]);
  // No fallback text is one that the message names, so the first error comes through without a
  // retry.
  await expect(create({ promotionalText: "Now" })).rejects.toThrow(message);
});

test("the texts of the app info that can be edited are read, else those of the first", async () => {
  const read = (states: readonly string[]) =>
    AppStoreConnectVersionMetadata.editableAppInfoLocalizations(
      {
        listAppInfos: async () => states.map((state) => ({ id: state, attributes: { state } })),
        listAppInfoLocalizations: async (id) => [{ id, attributes: { locale: "en-US" } }],
      },
      "app",
    );
  const live = "READY_FOR_SALE";
  expect((await read([live, "PREPARE_FOR_SUBMISSION"]))[0]!.id).toBe("PREPARE_FOR_SUBMISSION");
  // ACCEPTED isn't an editable state, so the first app info is used.
  expect((await read([live, "ACCEPTED"]))[0]!.id).toBe(live);
  expect(await read([])).toEqual([]);
});
