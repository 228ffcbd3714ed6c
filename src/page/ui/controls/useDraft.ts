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
import { useLeaving } from "./useLeaving.ts";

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
 * What a one-line field needs to show a value or the draft of another one. The press that enters the field
 * selects the value, unless it selects a part of it. Enter and leaving the field commit the draft, Escape
 * drops it, and a field that goes away with an open draft commits it, so that nothing typed is lost with
 * the selection.
 */
export function useDraft(options: DraftOptions): ComponentProps<"input"> {
  const { value, onLive, onDrop } = options;
  const field = useRef<HTMLInputElement>(null);
  const [draft, show] = useState<string>();
  const open = useRef<string>(undefined);
  /** What the field showed before it was typed over. */
  const before = useRef("");
  /** What stands in it, typed or shown. */
  const seen = useRef(value);
  /** Whether the last press in it has brought the focus. */
  const isEntering = useRef(false);
  const latest = useRef(options);
  useLayoutEffect(() => {
    latest.current = options;
  });

  const set = (text: string | undefined) => {
    open.current = text;
    show(text);
  };
  const type = (text: string, isUndo: boolean) => {
    seen.current = text;
    if (open.current === undefined) before.current = value;
    // From here on, undo and redo are the project's again.
    if (isUndo && text === before.current) drop();
    else {
      set(text);
      onLive?.(text);
    }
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
  const onBlur = useLeaving(field, isOpen, commit);
  useEffect(
    () => () => {
      const text = open.current;
      open.current = undefined;
      if (text !== undefined) latest.current.onCommit(text);
    },
    [],
  );

  const text = draft ?? value;
  useLayoutEffect(() => {
    if (text === seen.current) return;
    seen.current = text;
    // What an undo of the project brings back is ready to be typed over.
    if (document.activeElement === field.current) field.current?.select();
  }, [text]);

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
    value: text,
    dir: "ltr",
    autoComplete: "off",
    spellCheck: false,
    // Unlike `onChange`, it also tells of letters that were typed over the same ones.
    onInput: ({ currentTarget, nativeEvent }) =>
      type(currentTarget.value, nativeEvent.inputType === "historyUndo"),
    onPointerDown: ({ currentTarget, button, shiftKey }) => {
      isEntering.current = document.activeElement !== currentTarget;
      // The press would drag what is selected away, even into the next field.
      if (button === 0 && !shiftKey) document.getSelection()?.empty();
    },
    onClick: ({ currentTarget }) => {
      const { selectionStart, selectionEnd } = currentTarget;
      if (isEntering.current && selectionStart === selectionEnd) currentTarget.select();
    },
    onKeyDown,
    onBlur,
    ...(isOpen ? {} : SHOWS_VALUE),
  };
}
