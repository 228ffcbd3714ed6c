import { type KeyboardEvent, useEffect, useLayoutEffect, useRef, useState } from "react";

interface DraftField {
  /** The text being typed; undefined while the field shows the model. */
  readonly draft: string | undefined;
  readonly setDraft: (text: string) => void;
  readonly commit: () => void;
  readonly onKeyDown: (event: KeyboardEvent<HTMLInputElement>) => void;
}

/**
 * The draft of a one-line field. Enter and leaving the field commit it, Escape drops it, and a field
 * that goes away with an open draft commits it, so that nothing typed is lost with the selection.
 */
export function useDraft(onCommit: (text: string) => void, onDrop?: () => void): DraftField {
  const [draft, show] = useState<string>();
  const open = useRef<string>(undefined);
  const latest = useRef(onCommit);
  useLayoutEffect(() => {
    latest.current = onCommit;
  });

  const set = (text: string | undefined) => {
    open.current = text;
    show(text);
  };
  const commit = () => {
    const text = open.current;
    if (text === undefined) return;
    set(undefined);
    latest.current(text);
  };
  const isOpen = draft !== undefined;
  useEffect(() => {
    if (!isOpen) return undefined;
    // A press elsewhere acts before the field loses the focus, but what was typed came first.
    const onPress = (event: PointerEvent) => {
      if (event.target !== document.activeElement) commit();
    };
    document.addEventListener("pointerdown", onPress, true);
    return () => document.removeEventListener("pointerdown", onPress, true);
  }, [isOpen]);
  useEffect(
    () => () => {
      const text = open.current;
      open.current = undefined;
      if (text !== undefined) latest.current(text);
    },
    [],
  );

  const onKeyDown = (event: KeyboardEvent<HTMLInputElement>) => {
    const field = event.currentTarget;
    // These keys end what an input method composes before they mean the field.
    if (event.nativeEvent.isComposing) return;
    if (event.key === "Enter") {
      commit();
      // On the next frame the field shows the model's value, ready to be typed over.
      requestAnimationFrame(() => {
        // Selecting would fetch a focus back that has moved on.
        if (document.activeElement === field) field.select();
      });
    } else if (event.key === "Escape") {
      if (isOpen) onDrop?.();
      set(undefined);
      field.blur();
    }
  };
  return { draft, setDraft: set, commit, onKeyDown };
}
