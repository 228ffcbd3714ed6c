import type { Menu, MenuItem, StandardItem } from "./DesktopShell.ts";
import type { ShownItem, ShownMenu } from "./shellMessages.ts";

/** macOS has its own keys for full screen, and takes them itself. */
const isMac = process.platform === "darwin";

/** Keys of the items that the shell carries out by itself. */
const STANDARD_KEYS: Readonly<Record<StandardItem, string | undefined>> = {
  quit: "Ctrl+Q",
  fullScreen: isMac ? "Meta+Ctrl+F" : "F11",
  about: undefined,
  reload: "Ctrl+R",
  developerTools: "Ctrl+Shift+I",
};

/** A menu bar as the page shows it, and what its items do. */
export class ShownMenus {
  // Numbers go on from bar to bar, so that no late choice means an item of another bar.
  static #lastId = 0;
  readonly menus: readonly ShownMenu[];
  readonly #actions = new Map<number, () => void>();

  constructor(menus: readonly Menu[], runStandard: (item: StandardItem) => void) {
    this.menus = menus.map(({ label, items }) => ({
      label,
      items: items.map((item) => this.#shown(item, runStandard)),
    }));
  }

  choose(id: unknown): void {
    this.#actions.get(Number(id))?.();
  }

  #shown(item: MenuItem, runStandard: (item: StandardItem) => void): ShownItem {
    const id = ++ShownMenus.#lastId;
    if (item.kind === "separator") return { id, label: "", isRegistered: false, isEnabled: false };
    if (item.kind === "standard") {
      this.#actions.set(id, () => {
        runStandard(item.role);
      });
      const accelerator = STANDARD_KEYS[item.role];
      const isRegistered = !(isMac && item.role === "fullScreen");
      return { id, label: item.label, accelerator, isRegistered, isEnabled: true };
    }
    const { label, accelerator, isRegistered = false, isEnabled = true } = item;
    if (isEnabled) this.#actions.set(id, item.choose);
    return { id, label, accelerator, isRegistered, isEnabled };
  }
}
