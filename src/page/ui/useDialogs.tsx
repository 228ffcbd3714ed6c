import { type ComponentType, type ReactElement, type ReactNode, useMemo, useState } from "react";
import { DialogTurn } from "./DialogTurn.ts";
import { FailureGuard } from "./FailureGuard.tsx";

/** The props of a dialog that it isn't given anyway. */
type OwnProps<Props, Given> = {
  [
    Key in keyof Props as Key extends keyof Given
      ? Given[Key] extends Props[Key]
        ? never
        : Key
      : Key
  ]: Props[Key];
};

/** Nothing where a dialog has no props of its own; they may be left out where all are optional. */
type AskedFor<Own> = keyof Own extends never ? [] : object extends Own ? [own?: Own] : [own: Own];

export interface DialogBaseProps {
  readonly onClose: () => void;
}

export interface Dialogs<Shared> {
  /** Shows a dialog above all that are open, with the props that are its own. */
  readonly openDialog: <Props>(
    dialog: (props: Props) => ReactNode,
    ...props: AskedFor<OwnProps<Props, Shared & DialogBaseProps>>
  ) => void;
}

interface Opened {
  readonly own: object;
  readonly key: number;
  readonly turn: number;
}

/** What opens dialogs, and the open ones for the caller to show. Each may take `onClose` and `shared`. */
export function useDialogs<Shared extends object>(
  shared: Shared,
): readonly [dialogs: Dialogs<Shared>, open: readonly ReactElement[]] {
  const [open, setOpen] = useState<ReadonlyMap<ComponentType<DialogBaseProps>, Opened>>(new Map());
  const dialogs = useMemo(
    (): Dialogs<Shared> => ({
      openDialog: (dialog, own: object = {}) =>
        setOpen((others) => {
          // The type of `openDialog` sees to it that these are all its props.
          const Dialog = dialog as ComponentType<DialogBaseProps>;
          const last = Math.max(0, ...[...others.values()].map(({ turn }) => turn));
          const shown = others.get(Dialog);
          const turn = shown?.turn === last ? last : last + 1;
          return new Map([...others, [Dialog, { own, turn, key: shown?.key ?? turn }]]);
        }),
    }),
    [],
  );
  const shown = [...open].map(([Dialog, { own, key, turn }]) => {
    const onClose = () => setOpen((all) => new Map([...all].filter(([other]) => other !== Dialog)));
    return (
      <FailureGuard key={key} fallback={null} onFailure={onClose}>
        <DialogTurn value={turn}>
          <Dialog {...shared} {...own} onClose={onClose} />
        </DialogTurn>
      </FailureGuard>
    );
  });
  return [dialogs, shown];
}
