import { type RefObject, useRef } from "react";

interface Closing {
  readonly actionsRef: RefObject<{ unmount: () => void; close: () => void } | null>;
  readonly onOpenChange: (open: boolean) => void;
}

/** Closes menus and lists at once. While one went slowly, the next key would choose in it again. */
export function useClosingAtOnce(): Closing {
  const actionsRef: Closing["actionsRef"] = useRef(null);
  return {
    actionsRef,
    onOpenChange: (open) => {
      if (!open) actionsRef.current?.unmount();
    },
  };
}
