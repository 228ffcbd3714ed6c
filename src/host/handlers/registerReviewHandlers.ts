import { handleServices } from "../handleServices.ts";
import { STORE_REVIEW_URL } from "#shared/product.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";

/** Reviews of the application, which only the Microsoft Store takes. */
export function registerReviewHandlers(shell: DesktopShell): void {
  const canReview =
    process.platform === "win32" && shell.build.isInstalled && shell.build.isMicrosoftStore;

  handleServices(shell, {
    reviewAvailability: () => ({ available: canReview, version: shell.build.version }),
    openStoreReview: () => {
      if (!canReview) {
        throw new Error("Reviews are available for Microsoft Store installations only");
      }
      return shell.openUrl(STORE_REVIEW_URL);
    },
  });
}
