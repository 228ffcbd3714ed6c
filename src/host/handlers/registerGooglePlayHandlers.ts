import { readFile } from "node:fs/promises";
import { isJsonRecord } from "#domain/core/json.ts";
import { failureWording } from "#domain/core/WordedError.ts";
import { wording } from "#domain/core/Wording.ts";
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
  const call = <T>(
    run: (api: GooglePlayApi) => Promise<T>,
    demo?: boolean,
  ): Promise<StoreResult<T>> => StoreResult.of(async () => await run(await service.api(demo)));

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
        if (file === undefined) return null;
        return await StoreResult.of(async () => {
          try {
            return await service.importServiceAccount(await readFile(file, "utf8"));
          } catch (error) {
            if (error instanceof StoreCallError) throw error;
            throw authFailure(wording("Could not import the key: %@", failureWording(error)));
          }
        });
      },
      clearKey: () => service.deleteServiceAccount(),
      setDemoMode: (on) => service.setDemoMode(on === true),
      testConnection: () => call((api) => api.testConnection()),

      verifyPackage: (app) => call((api) => api.verifyPackage(textOf(app, "package name"))),
      screenshotCounts: (app, languages: readonly string[]) =>
        call((api) => api.screenshotCounts(textOf(app, "package name"), languages)),
      insertEdit: (app, demo: boolean, window) =>
        StoreResult.of(() => {
          const packageName = textOf(app, "package name");
          const opening = service
            .api(demo)
            .then(async (api) => ({ api, id: await api.insertEdit(packageName) }));
          return edits.open(window, packageName, opening);
        }),
      commitEdit: (app, edit, sendForReview, demo: boolean) =>
        call(async (api) => {
          const [packageName, editId] = editOf(app, edit);
          const isInReview = await api.commitEdit(packageName, editId, sendForReview === true);
          edits.forget(editId);
          return isInReview;
        }, demo),
      deleteEdit: (app, edit, demo: boolean) =>
        StoreResult.of(async () => {
          const [packageName, editId] = editOf(app, edit);
          const api = edits.forget(editId) ?? (await service.api(demo));
          await api.deleteEdit(packageName, editId);
        }),
      unlistedLanguages: (app, edit, languages: readonly string[], demo: boolean) =>
        call((api) => api.unlistedLanguages(...editOf(app, edit), languages), demo),
      countImages: (app, edit, language, type, demo: boolean) =>
        call((api) => api.countImages(...editOf(app, edit), ...placeOf(language, type)), demo),
      deleteAllImages: (app, edit, language, type, demo: boolean) =>
        call((api) => api.deleteAllImages(...editOf(app, edit), ...placeOf(language, type)), demo),
      uploadImage: (app, edit, language, type, fileName, image, demo: boolean) =>
        call(async (api) => {
          const png = await pngOf(image);
          const place = [...editOf(app, edit), ...placeOf(language, type)] as const;
          await api.uploadImage(...place, textOf(fileName, "file name"), png);
        }, demo),
    },
  });
}

function editOf(packageName: unknown, editId: unknown) {
  return [textOf(packageName, "package name"), textOf(editId, "edit")] as const;
}

function placeOf(language: unknown, type: unknown) {
  return [textOf(language, "language"), textOf(type, "image type") as GPImageType] as const;
}
