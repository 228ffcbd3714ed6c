import { type RefObject, useEffect, useEffectEvent, useRef } from "react";

/** These act as a press is let go, all else as it begins. */
const BUTTONS = "a, button, label, [role=radio]";

/**
 * Ends the typing in a field when the user goes elsewhere, before what he does there. While he presses
 * a button, the page stays as it is: what was typed could move the button from under the pointer.
 * Returns what the field calls when it loses the focus.
 */
export function useLeaving(
  field: RefObject<HTMLElement | null>,
  isTyping: boolean,
  end: () => void,
): () => void {
  const isPressing = useRef(false);
  const onEnd = useEffectEvent(end);
  useEffect(() => {
    if (!isTyping) return undefined;
    const listening = new AbortController();
    const options = { signal: listening.signal, capture: true };
    const press = ({ target }: PointerEvent) => {
      if (target === field.current || !(target instanceof Element)) return;
      isPressing.current = target.closest(BUTTONS) !== null;
      if (!isPressing.current) onEnd();
    };
    const letGo = () => {
      if (isPressing.current) onEnd();
      isPressing.current = false;
    };
    document.addEventListener("pointerdown", press, options);
    document.addEventListener("pointerup", letGo, options);
    document.addEventListener("pointercancel", letGo, options);
    return () => {
      listening.abort();
      isPressing.current = false;
    };
  }, [isTyping, field]);
  return () => {
    if (!isPressing.current) end();
  };
}
