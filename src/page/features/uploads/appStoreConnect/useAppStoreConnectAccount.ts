/*
 * Keeps the App Store Connect account for a settings pane: it reads the status from the host on
 * mount and returns it with the actions on it. Actions that change the account end in `take`,
 * which stores the new status and drops the test result and problem of the old one. Those that
 * wait for the host run through `run`, which sets `isBusy` and turns a failure into `problem`;
 * edits of the identifiers skip it, so typing doesn't make the pane busy.
 */
import { useEffect, useState } from "react";
import type { AppStoreConnectStatus } from "#domain/appStoreConnect/AppStoreConnectStatus.ts";
import { failureWording } from "#domain/core/WordedError.ts";
import { Wording } from "#domain/core/Wording.ts";
import { unwrapped } from "#page/lib/appStoreConnect/unwrapped.ts";
import type { ConnectionTest } from "../StoreSettings.tsx";

type Identifiers = Pick<AppStoreConnectStatus, "issuerId" | "keyId">;

/** The account as the host last told it, and what the user can do with it: one thing at a time. */
export function useAppStoreConnectAccount() {
  // Undefined until the host has answered, and again during `readAgain`.
  const [status, setStatus] = useState<AppStoreConnectStatus>();
  const [test, setTest] = useState<ConnectionTest>();
  const [isBusy, setIsBusy] = useState(false);
  const [problem, setProblem] = useState<Wording>();

  const read = () => {
    host.appStoreConnect.status().then(setStatus, (error: unknown) => {
      console.error("The App Store Connect account couldn't be read", error);
    });
  };
  useEffect(read, []);

  /** What a test said holds only for the account that it tested. */
  const take = (next: AppStoreConnectStatus) => {
    setStatus(next);
    setTest(undefined);
    setProblem(undefined);
  };
  // Doesn't reject, as a failure of the action ends up in `problem`. That is why callers can drop
  // its promise, and why the last line is reached after a failure too.
  const run = async (action: () => Promise<void>) => {
    setProblem(undefined);
    setIsBusy(true);
    try {
      await action();
    } catch (error) {
      setProblem(failureWording(error));
    }
    setIsBusy(false);
  };
  const change = (request: () => Promise<AppStoreConnectStatus | undefined>) =>
    void run(async () => {
      const next = await request();
      // No status means that nothing was changed, so the account, its test and its status stay as
      // they are.
      if (next) take(next);
    });

  return {
    status,
    test,
    isBusy,
    problem,
    readAgain: () => {
      setStatus(undefined);
      read();
    },
    /** Kept with each key press: the pane has no button to save. */
    editIdentifiers(edited: Partial<Identifiers>): void {
      // Before the first status there is nothing to merge the edit into.
      if (!status) return;
      // The host takes both identifiers at once, so an edit of `keyId` alone is sent with the
      // `issuerId` already held. The status is replaced before the host answers, and a failed
      // write leaves the typed text and sets `problem`.
      const next = { ...status, ...edited };
      take(next);
      host.appStoreConnect
        .setIdentifiers(next.issuerId, next.keyId)
        .catch((error: unknown) => setProblem(failureWording(error)));
    },
    importKey: () =>
      change(async () => {
        const answer = await host.appStoreConnect.importKey();
        // An empty answer passes through as "no change". Any other is wrapped in a promise again
        // because `unwrapped` takes one, and a failure that it throws reaches `run`.
        return answer ? await unwrapped(Promise.resolve(answer)) : undefined;
      }),
    removeKey: () => change(() => host.appStoreConnect.removeKey()),
    clearCredentials: () => change(() => host.appStoreConnect.clearCredentials()),
    setDemoMode: (on: boolean) => change(() => host.appStoreConnect.setDemoMode(on)),
    testConnection: () =>
      void run(async () => {
        // Takes the earlier verdict away while the new test runs.
        setTest(undefined);
        // A failed test is a result and not a `problem`: the second handler turns the rejection
        // into `passed: false`, so `run` sees no error.
        setTest(
          await unwrapped(host.appStoreConnect.testConnection()).then(
            (message) => ({ passed: true, message: Wording.of(message) }),
            (error: unknown) => ({ passed: false, message: failureWording(error) }),
          ),
        );
      }),
  };
}
