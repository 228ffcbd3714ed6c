/*
 * Saves a picture in two requests: the first asks for the target and gives the page an id, the
 * second brings the image for that id. In between, the save is tied to its page, so it doesn't
 * outlive it.
 */
import { ExportFileNaming } from "#domain/export/ExportFileNaming.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import { beginImageSave, finishImageSave } from "../exports/imageSaves.ts";
import { handleServices } from "../handleServices.ts";
import { t } from "../hostLanguage.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";
import { createPageTies } from "./pageTies.ts";

/** Single pictures, saved as PNG where the user says. */
export function registerImageSaveHandlers(shell: DesktopShell): void {
  const ties = createPageTies();

  handleServices(shell, {
    beginImageSave: async (defaultName, window) => {
      if (typeof defaultName !== "string") throw new Error("Invalid file name");
      const target = await shell.chooseSavePath(
        {
          title: t("Save as PNG…"),
          fileName: `${ExportFileNaming.shortFileName(defaultName) || "image"}.png`,
          filters: [{ name: t("PNG Image"), extensions: ["png"] }],
        },
        window,
      );
      // A cancelled dialog begins no save, so there is nothing to tie or finish.
      if (!target) return null;
      const saveId = beginImageSave(target);
      // If the page goes first, the save is finished without an image, which gives it up.
      ties.tie(saveId, window, () => finishImageSave(saveId));
      return saveId;
    },
    finishImageSave: (saveId: string, image: EncodedImage | undefined) => {
      // Untied before finishing, so that a page closing during the write doesn't finish the same
      // save a second time.
      ties.untie(saveId);
      return finishImageSave(saveId, image);
    },
  });
}
