import { type BrowserOptions, type BrowserProcess, launchBrowser } from "./launchBrowser.ts";

export interface StartOptions extends Omit<BrowserOptions, "program"> {
  /** The programs that may show the window, the most wanted first. */
  readonly browsers: readonly string[];
  /** Calls when a browser asks for the page; returns a function that stops listening. */
  onPageAsked(listener: () => void): () => void;
}

/** Ends when the browser shows the window. Before that, `obeys` tells that it lets itself be steered. */
type Connect = (browser: BrowserProcess, obeys: () => void) => Promise<void>;

/** A slow browser gives signs of life on its way. One that gives none for so long hangs. */
const SILENCE_MS = 60_000;
/** A browser that has asked for the page, and doesn't let itself be steered for so long, isn't going to. */
const OBEYING_MS = 20_000;
/** Time for a browser that another one has started in its place: without the pipe, it ends at once. */
const RELAUNCH_MS = 1000;

/** Starts one browser after the other, until `connect` finds one that shows the window. */
export async function startBrowser(options: StartOptions, connect: Connect): Promise<void> {
  for (const program of options.browsers) {
    let problem = await problemOf({ ...options, program }, connect);
    if (problem?.hasEnded && !options.signal.aborted) {
      // With an update waiting, or an administrator's rights, a browser starts itself anew.
      await new Promise((resolve) => setTimeout(resolve, RELAUNCH_MS));
      problem = await problemOf({ ...options, program }, connect);
    }
    if (!problem) return;
    if (options.signal.aborted) break;
    console.error(problem.text);
  }
  throw new Error("No browser shows the window. ZENTARRO_BROWSER can name another one.");
}

interface Problem {
  readonly text: string;
  readonly hasEnded?: boolean;
}

/** What keeps the browser from showing the window; undefined when it does. */
async function problemOf(
  options: StartOptions & BrowserOptions,
  connect: Connect,
): Promise<Problem | undefined> {
  const { program } = options;
  let browser: BrowserProcess;
  try {
    browser = await launchBrowser(options);
  } catch (error) {
    return { text: `"${program}" can't be started: ${(error as Error).message}` };
  }
  let answers = false;
  let obeys = false;
  let giveUp = (_text: string): void => undefined;
  const givenUp = new Promise<Problem>((resolve) => {
    giveUp = (text) => {
      resolve({ text });
    };
  });
  const silence = setTimeout(() => {
    giveUp(`"${program}" gave no sign of life for a minute`);
  }, SILENCE_MS);
  const hear = (): void => {
    answers = true;
    silence.refresh();
  };
  browser.fromBrowser.on("data", hear);
  const stopListening = options.onPageAsked(() => {
    silence.refresh();
    setTimeout(() => {
      if (!obeys) giveUp(policyProblem(program, answers));
    }, OBEYING_MS).unref();
  });
  const problem = await Promise.race([
    connect(browser, () => {
      obeys = true;
    }).then(() => undefined),
    browser.ended.then((lastWords) => ({
      text: `"${program}" ended before it showed the window\n${lastWords}`.trimEnd(),
      hasEnded: true,
    })),
    givenUp,
  ]);
  clearTimeout(silence);
  browser.fromBrowser.off("data", hear);
  stopListening();
  if (problem) browser.kill();
  return problem;
}

/** A browser doesn't say that it is forbidden to be steered: it is silent, or has no page to offer. */
function policyProblem(program: string, answers: boolean): string {
  const policy = answers ? "DeveloperToolsAvailability" : "RemoteDebuggingAllowed";
  return (
    `"${program}" doesn't let Zentarro show its window. ` +
    `Your organization's policy ${policy} seems to forbid it: see chrome://policy.`
  );
}
