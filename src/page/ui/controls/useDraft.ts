import {
  type ComponentProps,
  type KeyboardEvent,
  useEffect,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { flushSync } from "react-dom";
import { SHOWS_VALUE } from "../keyboardOwnership.ts";

export interface DraftOptions {
  /** The model's value, already formatted. */
  readonly value: string;
  /** Receives the text as typed; reading and clamping it is the owner's. */
  readonly onCommit: (text: string) => void;
  /** Receives the text at every keystroke, for a live preview. */
  readonly onLive?: ((text: string) => void) | undefined;
  /** Ends that preview: the typed text was dropped. */
  readonly onDrop?: (() => void) | undefined;
}

/**
 * What a one-line field needs to show a value or the draft of another one. Enter and leaving the field
 * commit the draft, Escape drops it, and a field that goes away with an open draft commits it, so that
 * nothing typed is lost with the selection.
 */
export function useDraft(options: DraftOptions): ComponentProps<"input"> {
  const { value, onLive, onDrop } = options;
  const field = useRef<HTMLInputElement>(null);
  const [draft, show] = useState<string>();
  const open = useRef<string>(undefined);
  /** What the field showed before it was typed over. */
  const before = useRef("");
  const latest = useRef(options);
  useLayoutEffect(() => {
    latest.current = options;
  });

  const set = (text: string | undefined) => {
    open.current = text;
    show(text);
  };
  const type = (text: string) => {
    if (open.current === undefined) before.current = value;
    if (text !== before.current) {
      set(text);
      onLive?.(text);
    } else drop();
  };
  const drop = () => {
    if (open.current === undefined) return;
    set(undefined);
    onDrop?.();
  };
  const commit = () => {
    const text = open.current;
    if (text === undefined) return;
    set(undefined);
    latest.current.onCommit(text);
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
      if (text !== undefined) latest.current.onCommit(text);
    },
    [],
  );

  // What an undo brings back is ready to be typed over.
  useLayoutEffect(() => {
    const hasFocus = document.activeElement === field.current;
    if (hasFocus && open.current === undefined) field.current?.select();
  }, [value]);

  const onKeyDown = (event: KeyboardEvent) => {
    // These keys end what an input method composes before they mean the field.
    if (event.nativeEvent.isComposing) return;
    if (event.key === "Enter") {
      // The field then shows the model's value, ready to be typed over.
      flushSync(commit);
      field.current?.select();
    } else if (event.key === "Escape") {
      drop();
      field.current?.blur();
    }
  };
  return {
    ref: field,
    value: draft ?? value,
    dir: "ltr",
    autoComplete: "off",
    spellCheck: false,
    onChange: (event) => type(event.target.value),
    onKeyDown,
    onBlur: commit,
    ...(isOpen ? {} : SHOWS_VALUE),
  };
}
