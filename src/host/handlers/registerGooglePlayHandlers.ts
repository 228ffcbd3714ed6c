/*
 * Answers the page's Google Play requests: checks the values it sent, asks the service for an API
 * and runs one store operation with it. An edit travels to the page and back as plain values, and
 * `editOf` rebuilds it on later requests, so its package name, id and demo flag have to survive
 * the round trip. The edits that are open are shared state: inserting one records it with its
 * window, and committing or deleting takes it out again.
 */
import { readFile } from "node:fs/promises";
import { isJsonRecord } from "#domain/core/json.ts";
import { failureWording } from "#domain/core/WordedError.ts";
import { wording } from "#domain/core/Wording.ts";
import type { GPEdit, GPImageSet } from "#domain/googlePlay/GPEdit.ts";
import type { GPImageType } from "#domain/googlePlay/GPImageType.ts";
import { StoreCallError } from "#domain/store/StoreCallError.ts";
import { StoreResult } from "#domain/store/StoreResult.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import { opaquePng } from "../exports/opaquePng.ts";
import { handleServices } from "../handleServices.ts";
import { t } from "../hostLanguage.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";
import type { ScreenshotFiles } from "../stores/createScreenshotFiles.ts";
import type { GooglePlayApi } from "../stores/googlePlay/createGooglePlayApi.ts";
import type { GooglePlayService } from "../stores/googlePlay/createGooglePlayService.ts";
import { authFailure } from "../stores/googlePlay/googlePlayAuth.ts";
import { createPageEdits } from "./createPageEdits.ts";
import { stagedFileOf, textOf } from "./storeArguments.ts";

/** Serves `host.googlePlay`. What the store refuses comes back as data. */
export function registerGooglePlayHandlers(
  shell: DesktopShell,
  service: GooglePlayService,
  files: ScreenshotFiles,
): void {
  const edits = createPageEdits();
  // The API is fetched inside the callback, so a failure to get it ends up in the same result as a
  // failure of the operation itself.
  const call = <T>(
    run: (api: GooglePlayApi) => Promise<T>,
    demo?: boolean,
  ): Promise<StoreResult<T>> => StoreResult.of(async () => await run(await service.api(demo)));
  // Asks for the API with the edit's own demo flag, so a demo mode switched meanwhile doesn't
  // decide where the edit's later requests go.
  const inEdit = <T>(
    given: unknown,
    run: (api: GooglePlayApi, edit: GPEdit) => Promise<T>,
  ): Promise<StoreResult<T>> =>
    StoreResult.of(async () => {
      // Runs before the service is asked, so a malformed edit is refused without an API.
      const edit = editOf(given);
      return await run(await service.api(edit.demo), edit);
    });

  // Takes two shapes. A record with an "id" names a staged file, whose bytes are used as they are
  // read; anything else, null and undefined included, goes through `opaquePng`.
  async function pngOf(image: unknown): Promise<Uint8Array> {
    if (isJsonRecord(image) && "id" in image) return await files.read(stagedFileOf(image));
    return opaquePng(image as EncodedImage | null | undefined, "Play uploads are PNG");
  }

  handleServices(shell, {
    googlePlay: {
      status: () => service.status(),
      importKey: async (window) => {
        const filters = [{ name: t("JSON key"), extensions: ["json"] }];
        const dialog = { title: t("Choose the service account key"), filters };
        const [file] = await shell.chooseFiles(dialog, window);
        // A cancelled dialog gives a bare null, not a result, so the page can tell it from a
        // failed import.
        if (file === undefined) return null;
        return await StoreResult.of(async () => {
          // Covers both reading the file and importing its text, so an unreadable file is reported
          // in the same way as an unusable key.
          try {
            return await service.importServiceAccount(await readFile(file, "utf8"));
          } catch (error) {
            // This error already has the store's own form; wrapping it would bury it under the
            // general import message.
            if (error instanceof StoreCallError) throw error;
            throw authFailure(wording("Could not import the key: %@", failureWording(error)));
          }
        });
      },
      clearKey: () => service.deleteServiceAccount(),
      // Anything but a real true, such as 1 or "true", switches demo mode off.
      setDemoMode: (on) => service.setDemoMode(on === true),
      testConnection: () => call((api) => api.testConnection()),

      verifyPackage: (app) => call((api) => api.verifyPackage(textOf(app, "package name"))),
      screenshotCounts: (app, languages: readonly string[]) =>
        call((api) => api.screenshotCounts(textOf(app, "package name"), languages)),
      insertEdit: (app, demo: boolean, window) =>
        StoreResult.of(() => {
          // Checked before the API is asked for, so a bad name opens no edit.
          const packageName = textOf(app, "package name");
          // The API stays beside the edit that it opened, so that `deleteEdit` can get it back
          // from `forget`.
          const opening = service
            .api(demo)
            .then(async (api) => ({ api, edit: await api.insertEdit(packageName) }));
          // The promise is handed over unawaited: the window is on record while the store is still
          // opening the edit.
          return edits.open(window, opening);
        }),
      commitEdit: (given, sendForReview) =>
        inEdit(given, async (api, edit) => {
          const isInReview = await api.commitEdit(edit, sendForReview === true);
          // Reached after a successful commit. If the commit throws, the edit stays on record and
          // can still be deleted.
          edits.forget(edit);
          return isInReview;
        }),
      deleteEdit: (given) =>
        StoreResult.of(async () => {
          const edit = editOf(given);
          // Forgotten before the store is called, so it is off the record even if the deletion
          // fails. An edit without a recorded API gets one from the service by its demo flag.
          const api = edits.forget(edit) ?? (await service.api(edit.demo));
          await api.deleteEdit(edit);
        }),
      unlistedLanguages: (given, languages: readonly string[]) =>
        inEdit(given, (api, edit) => api.unlistedLanguages(edit, languages)),
      countImages: (given, images) =>
        inEdit(given, (api, edit) => api.countImages(edit, imageSetOf(images))),
      deleteAllImages: (given, images) =>
        inEdit(given, (api, edit) => api.deleteAllImages(edit, imageSetOf(images))),
      uploadImage: (given, images, fileName, image) =>
        inEdit(given, async (api, edit) => {
          // The picture is prepared first; if that fails, nothing has been sent to the store.
          const png = await pngOf(image);
          await api.uploadImage(edit, imageSetOf(images), textOf(fileName, "file name"), png);
        }),
    },
  });
}

function editOf(value: unknown): GPEdit {
  // A value that is no record counts as an empty one, so null and a number reach the same field
  // checks as a record without fields.
  const { packageName, id, demo } = isJsonRecord(value) ? value : {};
  return {
    packageName: textOf(packageName, "package name"),
    id: textOf(id, "edit"),
    demo: demo === true,
  };
}

function imageSetOf(value: unknown): GPImageSet {
  const { language, imageType } = isJsonRecord(value) ? value : {};
  return {
    language: textOf(language, "language"),
    imageType: textOf(imageType, "image type") as GPImageType,
  };
}
