/*
 * Draws a menu bar and steers it by mouse and keyboard. `show` builds the entries; listeners on
 * the window watch for accelerators, access keys, Alt and F10 while nobody has taken the layer's
 * keys. When an entry gets the focus, the bar takes those keys, and `takeKey` handles them until
 * `#leave` gives them back. Two fields hold the state: with neither `#current` nor `#list` the bar
 * is at rest, with `#current` alone an entry is focused, and with both its menu is open.
 */
import { matchesAccelerator, shownAccelerator } from "#shared/accelerators.ts";
import type { ShownItem, ShownMenu } from "../shellMessages.ts";
import { element } from "./element.ts";
import { labelParts } from "./labelParts.ts";
import { latinKey } from "./nameShortcutKeys.ts";
import type { KeyTaker, ShellLayer } from "./ShellLayer.ts";

export interface MenuBarOptions {
  readonly layer: ShellLayer;
  choose(item: ShownItem): void;
}

interface Entry {
  readonly menu: ShownMenu;
  readonly box: HTMLElement;
  readonly button: HTMLButtonElement;
}

/** The menu bar at the window's top edge. Mouse, Alt, arrows and Escape work as in any system's. */
export class MenuBar implements KeyTaker {
  readonly #options: MenuBarOptions;
  readonly #bar = element("div", { role: "menubar", class: "bar" });
  #entries: readonly Entry[] = [];
  /** The entry that the keyboard or the mouse is at; none while the page has the focus. */
  #current: Entry | undefined;
  #list: HTMLElement | undefined;
  /**
   * Set by a press of Alt alone and cleared by another key, a press of the pointer or a drag. If
   * it is still set when Alt is let go, the bar gets the focus.
   */
  #isAltAlone = false;
  /** The entry that Alt, still held, has closed. */
  #closedByAlt: Entry | undefined;

  constructor(options: MenuBarOptions) {
    this.#options = options;
    options.layer.root.append(this.#bar);
    // Capturing on the window comes before the handlers of elements in the page, so a key used
    // here can be kept from them.
    window.addEventListener("keydown", this.#keyDown, { capture: true });
    window.addEventListener("keyup", this.#keyUp, { capture: true });
    window.addEventListener("pointerdown", this.#pointerDown, { capture: true });
    window.addEventListener("pointermove", this.#pointerMove, { capture: true });
    window.addEventListener("blur", (event) => {
      if (event.target === window) this.#leave();
    });
  }

  show(menus: readonly ShownMenu[]): void {
    // The old entries are about to go, so the bar must let go of them first.
    this.#leave();
    this.#entries = menus.map((menu) => {
      const button = element(
        "button",
        { role: "menuitem", tabindex: -1, "aria-haspopup": "menu", "aria-expanded": "false" },
        ...labelParts(menu.label),
      );
      const entry = { menu, button, box: element("div", { class: "entry" }, button) };
      button.addEventListener("pointerdown", (event) => {
        // The focus stays where it is until the menu takes it.
        event.preventDefault();
        if (this.#current === entry && this.#list) this.#leave();
        else this.#open(entry);
      });
      button.addEventListener("pointerenter", () => {
        // Passing over the bar switches menus only while one is open.
        if (this.#list && this.#current !== entry) this.#open(entry);
      });
      return entry;
    });
    this.#bar.replaceChildren(...this.#entries.map((entry) => entry.box));
  }

  takeKey = (event: KeyboardEvent): boolean => {
    const isRightToLeft = getComputedStyle(this.#bar).direction === "rtl";
    switch (event.key) {
      case "ArrowLeft":
      case "ArrowRight":
        // Right means the next entry, or the one before it where text runs from right to left.
        this.#moveAlong((event.key === "ArrowRight") === isRightToLeft ? -1 : 1);
        return true;
      case "ArrowDown":
      case "ArrowUp":
        if (this.#list) this.#moveWithin(event.key === "ArrowDown" ? 1 : -1);
        else if (this.#current)
          this.#open(this.#current, event.key === "ArrowUp" ? "last" : "first");
        return true;
      case "Home":
      case "End":
        this.#focusItem(event.key === "Home" ? 0 : -1);
        return true;
      case "Enter":
      case " ":
        this.#press();
        return true;
      case "Alt":
        // Stays undefined when only an entry was focused and no menu was open.
        this.#closedByAlt = this.#list && this.#current;
        this.#leave();
        return true;
      case "Escape":
      case "Tab":
      case "F10":
        this.#leave();
        return true;
      default:
        this.#pressLetter(event);
        return true;
    }
  };

  #keyDown = (event: KeyboardEvent): void => {
    const { layer, choose } = this.#options;
    const { isMac } = layer;
    if (!event.repeat) {
      // A held key repeats without changing this.
      this.#isAltAlone = event.key === "Alt" && !isMac && !event.ctrlKey && !event.shiftKey;
    }
    if (event.key === "Alt" || event.altKey) this.#bar.toggleAttribute("data-shows-keys", !isMac);
    if (layer.isTaken) return;
    const item = this.#entries
      .flatMap(({ menu }) => menu.items)
      .find(
        ({ accelerator, isRegistered }) =>
          isRegistered && accelerator && matchesAccelerator(event, accelerator),
      );
    // Ctrl with Alt is left out: on Windows, AltGr is reported so, and it types characters.
    const entry = event.altKey && !event.ctrlKey && !isMac && this.#entryFor(event);
    if (item) {
      // A disabled item or a repeated key chooses nothing, but the key is still kept from the
      // page.
      if (item.isEnabled && !event.repeat) choose(item);
    } else if (entry) this.#open(entry, "first");
    // Shift+F10 asks for the context menu.
    else if (event.key === "F10" && !event.shiftKey && this.#entries[0]) {
      this.#focusEntry(this.#entries[0]);
    } else return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };

  #keyUp = (event: KeyboardEvent): void => {
    if (event.key === "Alt") this.#closedByAlt = undefined;
    if (event.key !== "Alt" || !this.#isAltAlone) return;
    this.#isAltAlone = false;
    event.preventDefault();
    if (this.#entries[0] && !this.#options.layer.isTaken) this.#focusEntry(this.#entries[0]);
  };

  #pointerDown = (event: PointerEvent): void => {
    this.#isAltAlone = false;
    // A press inside the layer has the layer's host as its target here; a press anywhere else
    // closes the menu.
    if (event.target !== this.#options.layer.host) this.#leave();
  };

  /** Alt held during a drag is meant for what is dragged. */
  #pointerMove = ({ buttons }: PointerEvent): void => {
    if (buttons !== 0) this.#isAltAlone = false;
  };

  /** The entry whose access key this is. In many languages two share one: pressed again, it is the other's. */
  #entryFor(event: KeyboardEvent): Entry | undefined {
    // Nothing found gives -1 and so 0, the usual order. If the entry at 1 of 4 was closed, the
    // order is 2, 3, 0, 1: it comes last, and gets its turn again if no other has the key.
    const start = this.#entries.findIndex((entry) => entry === this.#closedByAlt) + 1;
    const entries = [...this.#entries.slice(start), ...this.#entries.slice(0, start)];
    const entryWith = (key: string): Entry | undefined =>
      entries.find(({ button }) => {
        const accessKey = button.querySelector("u")?.textContent;
        return accessKey?.toLowerCase() === key.toLowerCase();
      });
    // The typed character goes first; `latinKey` is asked only when no entry has it.
    return entryWith(event.key) ?? entryWith(latinKey(event));
  }

  #open(entry: Entry, focused?: "first" | "last"): void {
    // Must come before the new list is made, as it closes the list that `#list` holds.
    this.#focusEntry(entry);
    this.#list = element(
      "div",
      { role: "menu", class: "menu", "aria-label": entry.button.textContent },
      ...entry.menu.items.map((item) => this.#itemElement(item)),
    );
    entry.button.setAttribute("aria-expanded", "true");
    entry.box.append(this.#list);
    // A menu opened by the mouse has no focused item yet; the focus is on the entry's button.
    if (focused) this.#focusItem(focused === "first" ? 0 : -1);
  }

  #itemElement(item: ShownItem): HTMLElement {
    // A separator takes up a place among the children too, which `#press` relies on.
    if (item.label === "") return element("div", { role: "separator" });
    const { accelerator, isEnabled } = item;
    const shown = element(
      "div",
      { role: "menuitem", tabindex: -1, "aria-disabled": !isEnabled && "true" },
      element("span", {}, ...labelParts(item.label)),
    );
    if (accelerator) {
      const { lang } = document.documentElement;
      const keys = shownAccelerator(accelerator, lang, this.#options.layer.isMac);
      shown.append(element("kbd", {}, keys));
    }
    shown.addEventListener("pointermove", () => {
      if (isEnabled) shown.focus({ preventScroll: true });
    });
    // A press on the bar that is let go here chooses too.
    shown.addEventListener("pointerup", () => {
      this.#choose(item);
    });
    return shown;
  }

  /** Closes the open menu, and stays in the bar. */
  #focusEntry(entry: Entry): void {
    this.#options.layer.giveKeysTo(this);
    entry.button.focus({ preventScroll: true });
    // Before `#current` changes, since it marks the button of the old entry as closed.
    this.#closeList();
    this.#current = entry;
  }

  #leave(): void {
    // Alt may have shown the access keys without any entry being focused, so this comes before the
    // return.
    this.#bar.removeAttribute("data-shows-keys");
    if (!this.#current) return;
    this.#options.layer.takeKeysFrom(this);
    this.#closeList();
    this.#current = undefined;
  }

  #closeList(): void {
    this.#list?.remove();
    this.#list = undefined;
    this.#current?.button.setAttribute("aria-expanded", "false");
  }

  #choose(item: ShownItem): void {
    if (!item.isEnabled) return;
    // First the focus returns: the command may be for the field that had it.
    this.#leave();
    this.#options.choose(item);
  }

  #items(): readonly HTMLElement[] {
    // Disabled items and separators are left out, so the keyboard passes over them. Without an
    // open menu the list is empty.
    const selector = "[role=menuitem]:not([aria-disabled])";
    return [...(this.#list?.querySelectorAll<HTMLElement>(selector) ?? [])];
  }

  #focusedItem(): HTMLElement | undefined {
    return this.#items().find((item) => item === this.#options.layer.root.activeElement);
  }

  #focusItem(index: number): void {
    this.#items().at(index)?.focus();
  }

  #moveWithin(step: 1 | -1): void {
    const items = this.#items();
    const focused = this.#focusedItem();
    // Without a focused item, down gives 0, the first, and up gives -1, which `at` takes as the
    // last. With four items, down from the last gives 4 % 4 = 0, and up from the first gives -1
    // again.
    const index = focused ? items.indexOf(focused) + step : Math.min(step, 0);
    if (items.length > 0) this.#focusItem(index % items.length);
  }

  #moveAlong(step: 1 | -1): void {
    const index = this.#entries.findIndex((entry) => entry === this.#current);
    // Wraps at both ends in the same way. Without entries, the remainder is NaN and `next` is
    // undefined.
    const next = this.#entries.at((index + step) % this.#entries.length);
    if (!next) return;
    if (this.#list) this.#open(next, "first");
    else this.#focusEntry(next);
  }

  #press(): void {
    const focused = this.#focusedItem();
    if (!focused) {
      if (this.#current && !this.#list) this.#open(this.#current, "first");
      return;
    }
    // Counted among all children, not among `#items()`, whose positions shift after a separator or
    // a disabled item.
    const position = [...(this.#list?.children ?? [])].indexOf(focused);
    const item = this.#current?.menu.items[position];
    if (item) this.#choose(item);
  }

  /** A letter opens the menu with this access key, or leads to the next item that begins so. */
  #pressLetter(event: KeyboardEvent): void {
    const { key } = event;
    // While a menu is open, letters are for its items and not for access keys.
    const entry = this.#list ? undefined : this.#entryFor(event);
    if (entry) this.#open(entry, "first");
    // Named keys such as "Shift" have longer names and lead nowhere.
    if (entry || key.length !== 1) return;
    const items = this.#items();
    const focused = this.#focusedItem();
    // The search starts behind the focused item and ends with it, so pressing a letter again goes
    // round all items that begin with it.
    const from = focused ? items.indexOf(focused) + 1 : 0;
    const next = [...items.slice(from), ...items.slice(0, from)].find((item) =>
      item.textContent.toLowerCase().startsWith(key.toLowerCase()),
    );
    next?.focus();
  }
}
