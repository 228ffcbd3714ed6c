import { type BrowserOptions, type BrowserProcess, launchBrowser } from "./launchBrowser.ts";

export interface StartOptions extends Omit<BrowserOptions, "program"> {
  /** Those that may show the window, the most wanted first. */
  readonly browsers: readonly string[];
}

/** Ends when the browser shows the window. */
type Connect = (browser: BrowserProcess) => Promise<void>;

/** A browser that shows nothing for so long isn't going to. */
const START_MS = 20_000;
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
async function problemOf(options: BrowserOptions, connect: Connect): Promise<Problem | undefined> {
  const { program } = options;
  let browser: BrowserProcess;
  try {
    browser = await launchBrowser(options);
  } catch (error) {
    return { text: `"${program}" can't be started: ${(error as Error).message}` };
  }
  let answers = false;
  browser.fromBrowser.once("data", () => {
    answers = true;
  });
  let timer: NodeJS.Timeout | undefined;
  const problem = await Promise.race([
    connect(browser).then(() => undefined),
    browser.ended.then((lastWords) => ({
      text: `"${program}" ended before it showed the window\n${lastWords}`.trimEnd(),
      hasEnded: true,
    })),
    new Promise<Problem>((resolve) => {
      timer = setTimeout(() => {
        resolve({ text: policyProblem(program, answers) });
      }, START_MS);
    }),
  ]);
  clearTimeout(timer);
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
