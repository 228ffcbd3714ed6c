import { handleServices } from "../handleServices.ts";
import { loadInterfaceLanguage } from "../hostLanguage.ts";
import type { AppMenu } from "../installAppMenu.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";

/** The interface's language, and the menu bar that speaks it and lists the project's languages. */
export function registerLanguageHandlers(shell: DesktopShell, menu: AppMenu): void {
  handleServices(shell, {
    loadInterfaceLanguage: async (override) => {
      const language = await loadInterfaceLanguage(shell, override);
      menu.refresh();
      return language;
    },
    setLanguageMenu: menu.showLanguages,
  });
}
