import { isJsonRecord } from "#domain/core/json.ts";
import { handleServices, sendNotice } from "./handleServices.ts";
import { t } from "./hostLanguage.ts";
import type { DesktopShell, MessageBox, ShellWindow } from "./shell/DesktopShell.ts";

/** A page that doesn't answer for so long counts as hung, unless it can't be reached. */
const CLOSE_REPLY_TIMEOUT_MS = 10_000;

const CLOSE_ANYWAY = 0;
const CANCEL = 1;

/**
 * "waiting" for the page's answer, "asking" the user about what would be lost, "closing" with nothing
 * left to hold the window.
 */
type CloseState = "idle" | "waiting" | "asking" | "closing";

/** Holds each close of the window until its page has finished everything, or the user gives it up. */
export function holdCloseUntilSaved(shell: DesktopShell, window: ShellWindow): void {
  let state: CloseState = "idle";
  let timer: NodeJS.Timeout | undefined;

  const close = (): void => {
    clearTimeout(timer);
    state = "closing";
    window.close();
  };

  const ask = async (loss: Loss): Promise<void> => {
    state = "asking";
    const isDiscarded = await asksToDiscard(shell, window, loss);
    // The page may have crashed meanwhile.
    if (state !== "asking") return;
    if (isDiscarded) {
      close();
      return;
    }
    state = "idle";
    shell.stay();
  };

  const waitForAnswer = (): void => {
    clearTimeout(timer);
    timer = setTimeout(() => void endWait(), CLOSE_REPLY_TIMEOUT_MS);
  };
  const endWait = async (): Promise<void> => {
    const isCutOff = await window.isCutOff();
    if (state !== "waiting") return;
    if (isCutOff) await ask(unsaved());
    else close();
  };

  window.holdClose(() => {
    if (state === "closing" || window.hasCrashed) return false;
    if (state === "idle") {
      state = "waiting";
      waitForAnswer();
      sendNotice(window, "onCloseRequest", undefined);
    }
    return true;
  });
  window.on("crash", () => {
    if (state === "waiting" || state === "asking") close();
  });
  // Only now does it hear what it was asked.
  window.on("reconnect", () => {
    if (state === "waiting") waitForAnswer();
  });
  window.on("closed", () => {
    clearTimeout(timer);
  });

  handleServices(shell, {
    closeAnswer: async (answer, from) => {
      if (from !== window || state !== "waiting") return;
      clearTimeout(timer);
      if (answer === true) close();
      else await ask(loss(answer));
    },
  });
}

type Loss = Pick<MessageBox, "message" | "detail">;

/** Whatever else the page answers, its save failed. */
function loss(answer: unknown): Loss {
  const { title, message } = isJsonRecord(answer) ? answer : {};
  if (typeof title === "string" && typeof message === "string") {
    return { message: title, detail: message };
  }
  return unsaved();
}

function unsaved(): Loss {
  return {
    message: t("Your latest changes couldn't be saved."),
    detail: t("If you close now, they will be lost."),
  };
}

async function asksToDiscard(
  shell: DesktopShell,
  window: ShellWindow,
  loss: Loss,
): Promise<boolean> {
  const answer = await shell.showMessage(
    {
      kind: "warning",
      ...loss,
      // English in every interface language.
      buttons: ["Close Anyway", "Cancel"],
      defaultButton: CANCEL,
      dismissAnswer: CANCEL,
    },
    window,
  );
  return answer === CLOSE_ANYWAY;
}
