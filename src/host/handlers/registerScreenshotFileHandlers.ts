import type { ASCAppScreenshot } from "#domain/appStoreConnect/records/ASCAppScreenshot.ts";
import { StoreResult } from "#domain/store/StoreResult.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import { handleServices } from "../handleServices.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";
import type { AppStoreConnectService } from "../stores/appStoreConnect/createAppStoreConnectService.ts";
import { createPageTies } from "./pageTies.ts";
import { stagedFileOf, textOf } from "./storeArguments.ts";

/** The services of `host.appStoreConnect` for screenshots that wait on disk. */
export function registerScreenshotFileHandlers(
  shell: DesktopShell,
  service: AppStoreConnectService,
): void {
  const { files } = service;
  const sessionOf = (value: unknown): string => textOf(value, "session");
  const ties = createPageTies();

  handleServices(shell, {
    appStoreConnect: {
      beginScreenshotSession: async (window) => {
        const sessionId = await files.beginSession();
        ties.tie(sessionId, window, () => files.discardSession(sessionId));
        return sessionId;
      },
      discardScreenshotSession: (session) => {
        const sessionId = sessionOf(session);
        ties.untie(sessionId);
        return files.discardSession(sessionId);
      },
      storeScreenshot: (session, image: EncodedImage) =>
        StoreResult.of(async () => await files.store(sessionOf(session), image)),
      downloadScreenshot: (session, screenshot: ASCAppScreenshot, maxDimension: number) =>
        StoreResult.of(async () => {
          const api = await service.api();
          const sessionId = sessionOf(session);
          const picture = await api.downloadScreenshotData(screenshot, maxDimension);
          return await files.storeBytes(sessionId, picture);
        }),
      cloneScreenshot: (session, file) =>
        StoreResult.of(async () => await files.clone(sessionOf(session), stagedFileOf(file))),
      demoRemovedScreenshot: (session, file) =>
        StoreResult.of(
          async () => await files.demoRemovedCopy(sessionOf(session), stagedFileOf(file)),
        ),
      verifyScreenshotFile: (file) => files.verify(stagedFileOf(file)),
      screenshotPreview: async (file, maxDimension: number) =>
        (await files.preview(stagedFileOf(file), maxDimension)) ?? null,
      discardScreenshotFile: (file) => files.discard(stagedFileOf(file)),
    },
  });
}
