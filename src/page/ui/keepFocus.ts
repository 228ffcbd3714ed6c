import { createSuccessions } from "./createSuccessions.ts";

/** Controls that are disabled, by themselves or with all around them. */
const UNUSABLE = ":disabled, [inert], [inert] *";

/** Parts of the window that are read out by name. They take the focus only when it has no other place. */
const PARTS = "[tabindex], section[aria-label], [role=toolbar]";

/** A closed popup stays for a moment, and its guards never keep the focus. */
const PASSING = "[data-closed], [data-closed] *, [data-base-ui-focus-guard]";

/**
 * When what has the focus goes away, is disabled or gives it up, what lies around takes it: the next
 * row, the panel, the dialog or the part of the window, or else what had it before. On the page's body
 * the next key would mean the selected shapes. What moves to another place of the page, or is enabled
 * again, gets the focus back, unless the user has moved on. Returns what ends it.
 */
export function keepFocus(): () => void {
  const successions = createSuccessions();
  const listening = new AbortController();
  const { signal } = listening;
  let last: HTMLElement | undefined;
  /** What has the focus, or is about to get it. */
  let owner: HTMLElement | undefined;
  /** What lies around the owner, the nearest first. */
  let around: readonly HTMLElement[] = [];
  /** What had the focus before, the last first. */
  let before: readonly HTMLElement[] = [];
  let disabled: HTMLElement | undefined;
  let standIn: HTMLElement | undefined;

  /** Tab may leave the page at its end; before the first focus nothing is lost. */
  let isAway = true;
  let isTabbing = false;
  /** Set while the browser moves the focus. */
  let arrival: ReturnType<typeof setTimeout> | undefined;

  const hasNone = () => !isAway && document.activeElement === document.body;
  const giveTo = (heirs: readonly (HTMLElement | null | undefined)[]): boolean => {
    standIn = heirs.find((one) => one && canTakeFocus(one)) ?? undefined;
    if (standIn) focusOn(standIn);
    return standIn !== undefined;
  };
  const takeOver = () => {
    if (!hasNone()) return;
    const heir = last?.isConnected === false ? successions.present(last) : undefined;
    if (giveTo([heir, ...around])) return;
    // A popup that closes names its own heir first.
    setTimeout(() => {
      if (hasNone()) giveTo([...before.map(successions.present), document.querySelector("main")]);
    });
  };
  const arrived = () => {
    clearTimeout(arrival);
    arrival = undefined;
  };
  const remember = ({ target }: FocusEvent) => {
    arrived();
    if (!(target instanceof HTMLElement) || target.matches(PASSING)) return;
    const earlier = new Set([...(last ? [last] : []), ...around, ...before]);
    const present = [...earlier].flatMap((one) => successions.present(one) ?? []);
    before = present.filter((one) => one !== target).slice(0, 20);
    around = regionsAround(target);
    last = target;
    owner = target;
    isAway = false;
  };
  const leave = ({ target, relatedTarget }: FocusEvent) => {
    // A control may be deleted as it is left, before the focus has arrived elsewhere.
    owner = relatedTarget instanceof HTMLElement ? relatedTarget : undefined;
    if (owner) arrival = setTimeout(missArrival);
    if (relatedTarget || !(target instanceof HTMLElement)) return;
    if (target.matches(UNUSABLE)) disabled = target;
    else isAway = isTabbing && target.isConnected;
    queueMicrotask(takeOver);
  };
  const follow = () => {
    // Given by hand, a field that Tab leads to wouldn't have its text selected.
    if (arrival !== undefined) return;
    if (hasNone() && !(owner && giveTo([owner]))) takeOver();
    if (!disabled || disabled.matches(UNUSABLE)) return;
    if (document.activeElement === standIn) disabled.focus({ preventScroll: true });
    disabled = undefined;
  };

  const missArrival = () => {
    arrived();
    follow();
  };
  const press = ({ key }: KeyboardEvent) => {
    if (arrival !== undefined) missArrival();
    isTabbing = key === "Tab";
  };

  // This comes before any control hears of it, which may change the page.
  const options = { signal, capture: true };
  document.addEventListener("keydown", press, options);
  document.addEventListener("keyup", () => (isTabbing = false), options);
  document.addEventListener("focusin", remember, options);
  document.addEventListener("focusout", leave, options);
  const changes = new MutationObserver(follow);
  changes.observe(document.body, {
    childList: true,
    subtree: true,
    attributeFilter: ["disabled", "inert"],
  });
  return () => {
    listening.abort();
    changes.disconnect();
    successions.end();
  };
}

/** What has no place among the stops of Tab gets one for as long as it has the focus. */
function focusOn(element: HTMLElement): void {
  if (element.matches("section, [role=toolbar]") && !element.hasAttribute("tabindex")) {
    element.tabIndex = -1;
    element.addEventListener("blur", () => element.removeAttribute("tabindex"), { once: true });
  }
  element.focus({ preventScroll: true });
}

function regionsAround(control: HTMLElement): readonly HTMLElement[] {
  const region = control.parentElement?.closest<HTMLElement>(PARTS);
  return region ? [region, ...regionsAround(region)] : [];
}

function canTakeFocus(element: HTMLElement): boolean {
  return (
    element.checkVisibility({ visibilityProperty: true }) &&
    !element.matches(`${UNUSABLE}, ${PASSING}`)
  );
}

/**
 * Whether this is a part of the window, which Tab passes by. Dialogs leave it to `keepFocus` to give it
 * the focus back: they would give it to the first button inside.
 */
export function isArea(focused: Element | null): boolean {
  return focused instanceof HTMLElement && focused !== document.body && focused.tabIndex < 0;
}

/** Belongs to what lies around a dialog: a press there leaves the focus where it is. */
export function leaveFocus(event: { readonly preventDefault: () => void }): void {
  event.preventDefault();
}
