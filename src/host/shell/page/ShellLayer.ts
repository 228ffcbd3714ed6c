import styles from "./shell.css?inline";

/** A part of the shell that can have the keyboard. */
export interface KeyTaker {
  /**
   * Receives each key that is pressed; true when it was meant for this part. Without this function
   * the keys go to the part's own controls.
   */
  readonly takeKey?: (event: KeyboardEvent) => boolean;
}

/** Room for the menu bar, as every window has above its content. */
const PAGE_STYLES = "html { box-sizing: border-box; height: 100%; padding-block-start: 28px; }";

/**
 * The shell's own part of the window, above the application's. The application notices nothing of
 * it, as of a system's menus: while the focus is here, its own field hears neither of losing it nor
 * of the keys.
 */
export class ShellLayer {
  readonly host = document.createElement("desktop-shell");
  readonly root = this.host.attachShadow({ mode: "open" });
  #takers: readonly KeyTaker[] = [];
  #before: Element | null = null;

  constructor(readonly isMac: boolean) {
    this.root.adoptedStyleSheets = [styleSheet(styles)];
    document.adoptedStyleSheets.push(styleSheet(PAGE_STYLES));
    for (const type of ["focus", "blur", "focusin", "focusout"]) {
      window.addEventListener(type, this.#hideFocus, { capture: true });
    }
    for (const type of ["keydown", "keyup", "keypress", "beforeinput", "input"]) {
      window.addEventListener(type, this.#hideKey, { capture: true });
      this.host.addEventListener(type, (event) => {
        event.stopPropagation();
      });
    }
    whenDocumentStands(() => {
      document.documentElement.append(this.host);
    });
  }

  get isTaken(): boolean {
    return this.#takers.length > 0;
  }

  /** Gives the keyboard to a part until it gives it back; the page's focus returns after that. */
  giveKeysTo(taker: KeyTaker): void {
    if (!this.isTaken) this.#before = document.activeElement;
    this.#takers = [...this.#takers.filter((other) => other !== taker), taker];
    this.#markAsOpen();
  }

  takeKeysFrom(taker: KeyTaker): void {
    this.#takers = this.#takers.filter((other) => other !== taker);
    if (this.isTaken) return;
    if (this.#before instanceof HTMLElement && this.#before !== document.body) {
      this.#before.focus({ preventScroll: true });
    } else {
      (this.root.activeElement as HTMLElement | null)?.blur();
    }
    // The menu that led here may be gone by now. The page didn't hear that its focus is lost.
    if (this.#before !== document.body && document.activeElement === document.body) {
      document.body.dispatchEvent(new FocusEvent("focusout", { bubbles: true }));
    }
    this.#before = null;
    this.#markAsOpen();
  }

  /** The page's own shortcuts pause while an element has both marks. */
  #markAsOpen(): void {
    this.host.toggleAttribute("data-takes-keys", this.isTaken);
    this.host.toggleAttribute("data-open", this.isTaken);
  }

  #hideFocus = (event: Event): void => {
    const { target, relatedTarget } = event as FocusEvent;
    if (target === this.host || relatedTarget === this.host) event.stopImmediatePropagation();
  };

  #hideKey = (event: Event): void => {
    const takeKey = this.#takers.at(-1)?.takeKey;
    // The menus' editing commands reach the field as presses of no key.
    const isCommand = event instanceof KeyboardEvent && event.key === "";
    if (!takeKey && !isCommand) return;
    if (event.type === "keydown" && takeKey?.(event as KeyboardEvent)) event.preventDefault();
    event.stopImmediatePropagation();
  };
}

function styleSheet(text: string): CSSStyleSheet {
  const sheet = new CSSStyleSheet();
  sheet.replaceSync(text);
  return sheet;
}

/** The shell's code runs before the document has its first element. */
function whenDocumentStands(run: () => void): void {
  if (document.documentElement) {
    run();
    return;
  }
  const observer = new MutationObserver(() => {
    observer.disconnect();
    run();
  });
  observer.observe(document, { childList: true });
}
