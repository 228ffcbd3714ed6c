import { type ComponentType, type ReactElement, type ReactNode, useMemo, useState } from "react";
import { DialogTurn } from "./DialogTurn.ts";
import { FailureGuard } from "./FailureGuard.tsx";

/** By name. */
type DialogTable = Readonly<Record<string, (props: never) => ReactNode>>;

/** The props of a dialog that it isn't given anyway. */
type OwnProps<Dialog, Given> = Dialog extends (props: infer Props) => ReactNode
  ? {
      [
        Key in keyof Props as Key extends keyof Given
          ? Given[Key] extends Props[Key]
            ? never
            : Key
          : Key
      ]: Props[Key];
    }
  : never;

/** Nothing where a dialog has no props of its own; they may be left out where all are optional. */
type AskedFor<Own> = keyof Own extends never ? [] : object extends Own ? [own?: Own] : [own: Own];

export interface DialogBaseProps {
  readonly onClose: () => void;
}

export interface Dialogs<Table extends DialogTable, Shared> {
  /** Shows a dialog above all that are open, with the props that are its own. */
  readonly openDialog: <Name extends keyof Table & string>(
    name: Name,
    ...props: AskedFor<OwnProps<Table[Name], Shared & DialogBaseProps>>
  ) => void;
}

interface Opened {
  readonly own: object;
  readonly turn: number;
}

/**
 * The dialogs of a table, and the open ones for the caller to show. Each may take `onClose` and what
 * all share as props.
 */
export function useDialogs<Table extends DialogTable, Shared extends object>(
  table: Table,
  shared: Shared,
): readonly [dialogs: Dialogs<Table, Shared>, open: readonly ReactElement[]] {
  const [open, setOpen] = useState<ReadonlyMap<keyof Table & string, Opened>>(new Map());
  const dialogs = useMemo(
    (): Dialogs<Table, Shared> => ({
      openDialog: (name, own: object = {}) =>
        setOpen((others) => {
          const last = Math.max(0, ...[...others.values()].map(({ turn }) => turn));
          const isOnTop = others.get(name)?.turn === last;
          return new Map([...others, [name, { own, turn: isOnTop ? last : last + 1 }]]);
        }),
    }),
    [],
  );
  const close = (closed: string) =>
    setOpen((all) => new Map([...all].filter(([name]) => name !== closed)));
  const shown = [...open].map(([name, { own, turn }]) => {
    // The type of `openDialog` has seen to it that these are all its props.
    const Dialog = table[name] as ComponentType<DialogBaseProps>;
    const onClose = () => close(name);
    return (
      <FailureGuard key={name} fallback={null} onFailure={onClose}>
        <DialogTurn value={turn}>
          <Dialog {...shared} {...own} onClose={onClose} />
        </DialogTurn>
      </FailureGuard>
    );
  });
  return [dialogs, shown];
}
