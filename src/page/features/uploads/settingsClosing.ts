import { useEffect, useEffectEvent } from "react";

const listeners = new Set<() => void>();

/** Tells those that the settings lay above. */
export function settingsClosed(): void {
  for (const listener of listeners) listener();
}

/** Calls back each time the settings have closed. */
export function useSettingsClosing(onClosed: () => void): void {
  const hear = useEffectEvent(onClosed);
  useEffect(() => {
    const listener = () => hear();
    listeners.add(listener);
    return () => void listeners.delete(listener);
  }, []);
}
