import { failureText } from "#domain/core/failureText.ts";
import { type DependencyList, useEffect, useState } from "react";

export type AsyncState<Value> =
  | { readonly state: "loading" }
  | { readonly state: "loaded"; readonly value: Value }
  | { readonly state: "failed"; readonly message: string };

/**
 * Loads a value whenever a dependency changes. The last answer stays until the next one is there,
 * and the answer of a superseded run is dropped.
 */
export function useAsync<Value>(
  load: () => Promise<Value>,
  dependencies: DependencyList,
): AsyncState<Value> {
  const [state, setState] = useState<AsyncState<Value>>({ state: "loading" });
  useEffect(() => {
    let current = true;
    load().then(
      (value) => current && setState({ state: "loaded", value }),
      (error: unknown) => current && setState({ state: "failed", message: failureText(error) }),
    );
    return () => {
      current = false;
    };
    // The caller names what its load depends on.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, dependencies);
  return state;
}
