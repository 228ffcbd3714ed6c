import { ExportFileNaming } from "#domain/export/ExportFileNaming.ts";
import type { EncodedImage } from "#shared/EncodedImage.ts";
import type { Appearance } from "#shared/services/shellServices.ts";
import { beginImageSave, finishImageSave } from "../exports/imageSaves.ts";
import { loadShowcaseSettings, saveShowcaseSettings } from "../exports/showcaseSettings.ts";
import { handleServices } from "../handleServices.ts";
import { loadInterfaceLanguage, t } from "../hostLanguage.ts";
import { dataDirectory } from "../library/dataFolder.ts";
import { STORE_REVIEW_URL } from "../product.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";
import type { UpdateService } from "../updates/createUpdateService.ts";
import { createPageTies } from "./pageTies.ts";

export interface ShellParts {
  /** Absent where the application doesn't update itself. */
  readonly updates?: UpdateService;
  /** Labels the menu bar anew in the interface language. */
  readonly refreshMenu: () => void;
}

/** Single pictures saved as PNG, the showcase settings, and the application's own settings. */
export function registerImageSaveHandlers(shell: DesktopShell, parts: ShellParts): void {
  const { updates, refreshMenu } = parts;
  const ties = createPageTies();
  const dataFolder = (): string => dataDirectory(shell.userFolder);
  const canReview =
    process.platform === "win32" && shell.build.isInstalled && shell.build.isMicrosoftStore;

  handleServices(shell, {
    setAppearance: (appearance: Appearance) => shell.setAppearance(appearance),
    appVersion: () => shell.build.version,
    updateSettings: () => updates?.settings() ?? { available: false, automaticChecks: false },
    setAutomaticUpdateChecks: (enabled) => updates?.setAutomaticChecks(enabled === true),
    checkForUpdates: () => updates?.checkForUpdates(),
    loadInterfaceLanguage: async (override) => {
      const language = await loadInterfaceLanguage(shell, override);
      refreshMenu();
      return language;
    },
    restartApp: () => {
      shell.relaunch();
      shell.quit();
    },
    reviewAvailability: () => ({ available: canReview, version: shell.build.version }),
    openStoreReview: () => {
      if (!canReview) {
        throw new Error("Reviews are available for Microsoft Store installations only");
      }
      return shell.openUrl(STORE_REVIEW_URL);
    },
    onboardingMode: () => {
      if (isSwitchedOn("ZENTARRO_FORCE_ONBOARDING")) return "force";
      return isSwitchedOn("ZENTARRO_SKIP_ONBOARDING") ? "skip" : "normal";
    },

    loadShowcaseSettings: () => loadShowcaseSettings(dataFolder()),
    saveShowcaseSettings: (config: string, background: Uint8Array | null | undefined) =>
      saveShowcaseSettings(dataFolder(), config, background),
    beginImageSave: async (defaultName, window) => {
      if (typeof defaultName !== "string") throw new Error("Invalid file name");
      const target = await shell.chooseSavePath(
        {
          title: t("Save as PNG…"),
          fileName: `${ExportFileNaming.sanitizedFileName(defaultName) || "image"}.png`,
          filters: [{ name: t("PNG Image"), extensions: ["png"] }],
        },
        window,
      );
      if (!target) return null;
      const saveId = beginImageSave(target);
      ties.tie(saveId, window, () => finishImageSave(saveId));
      return saveId;
    },
    finishImageSave: (saveId: string, image: EncodedImage | undefined) => {
      ties.untie(saveId);
      return finishImageSave(saveId, image);
    },
  });
}

function isSwitchedOn(variable: string): boolean {
  const value = process.env[variable] ?? "";
  return !["", "0", "false"].includes(value.toLowerCase());
}
