/*
 * Takes one update at a time through check, offer, download and installation offer, with `phase`
 * as the shared state that keeps a second run from starting. `start` reads the stored settings,
 * then looks every hour whether a day has passed since the last successful check;
 * `checkForUpdates` goes the same way without that wait. The source finds and fetches the version,
 * while the options supply the prompts, the progress and the installation.
 */
import { mkdir, readFile } from "node:fs/promises";
import { dirname } from "node:path";
import { failureWording } from "#domain/core/WordedError.ts";
import type { UpdateSettings } from "#shared/services/shellServices.ts";
import { writeFileAtomic } from "../files/writeFileAtomic.ts";
import { message, t } from "../hostLanguage.ts";
import type { MessageBox } from "../shell/DesktopShell.ts";
import { type ReleaseNotes, releaseNotesText } from "./releaseNotesText.ts";

const HOUR_MS = 3_600_000;
const DAY_MS = 24 * HOUR_MS;

export interface AvailableUpdate {
  readonly version: string;
  readonly releaseNotes?: ReleaseNotes;
}

/** Where new versions come from. */
export interface UpdateSource {
  /** Undefined when the newest version runs already. */
  check(): Promise<AvailableUpdate | undefined>;
  /** Fetches what the last check found. The progress runs from 0 to 1. */
  download(onProgress: (fraction: number) => void): Promise<void>;
}

export interface UpdateServiceOptions {
  readonly source: UpdateSource;
  readonly settingsFile: string;
  readonly currentVersion: string;
  /** The index of the chosen button. */
  readonly prompt: (box: MessageBox) => Promise<number>;
  /** Undefined removes the progress. */
  readonly showProgress: (fraction: number | undefined) => void;
  readonly openVersionHistory: () => Promise<void>;
  readonly installAndRelaunch: () => void;
}

export type UpdateService = ReturnType<typeof createUpdateService>;

interface StoredSettings {
  /** Milliseconds since 1970. */
  readonly lastCheckAt?: number;
  /**
   * Silences only automatic checks, and only for exactly this version: with 1.10.0 skipped, 1.11.0
   * is offered again.
   */
  readonly skippedVersion?: string;
  /** Absent counts as on. */
  readonly automaticChecks?: boolean;
}

/**
 * Looks for updates once a day, and speaks up only when there is one. A check that the user asks for
 * always answers.
 */
export function createUpdateService(options: UpdateServiceOptions) {
  const { source, settingsFile, currentVersion } = options;
  let settings: StoredSettings = {};
  // A refusal, a failed request or no update leads back to idle. Once ready, it stays so for the
  // rest of the run.
  let phase: "idle" | "checking" | "downloading" | "ready" = "idle";
  let readyVersion = "";
  let timer: NodeJS.Timeout | undefined;

  async function store(change: StoredSettings): Promise<void> {
    // Memory changes first, so a choice holds for this run even when the write below fails. The
    // spread also carries along keys of the file that this code doesn't know.
    settings = { ...settings, ...change };
    try {
      await mkdir(dirname(settingsFile), { recursive: true });
      await writeFileAtomic(settingsFile, JSON.stringify(settings));
    } catch (error) {
      console.warn("Update settings could not be stored", error);
    }
  }

  function checkWhenDue(): void {
    if (settings.automaticChecks === false) return;
    const { lastCheckAt } = settings;
    // Without a usable time the age counts from 1970, so a check is due. After 23 hours the age is
    // 82,800,000 ms, below the 86,400,000 of a day; after 25 hours it is 90,000,000.
    const age = Date.now() - (typeof lastCheckAt === "number" ? lastCheckAt : 0);
    // A time in the future means that the clock was set back.
    if (age >= 0 && age < DAY_MS) return;
    check(false).catch((error: unknown) => {
      console.error("Automatic update check failed", error);
    });
  }

  async function check(isAskedFor: boolean): Promise<void> {
    // The phase is still ready after this offer, so the next line ends the call: nothing is
    // checked again once a download waits.
    if (phase === "ready" && isAskedFor) await offerInstall();
    if (phase !== "idle") return;
    phase = "checking";
    let update: AvailableUpdate | undefined;
    try {
      update = await source.check();
    } catch (error) {
      // The time isn't stored here, so an automatic check that failed is due again at the next
      // hourly look.
      phase = "idle";
      if (isAskedFor) await showError(error);
      return;
    }
    await store({ lastCheckAt: Date.now() });
    const offered = isAskedFor || update?.version !== settings.skippedVersion ? update : undefined;
    // Still "checking" until the user has answered: the next day's check would ask on top of it.
    const wanted = offered && (await isWanted(offered)) ? offered : undefined;
    phase = "idle";
    // `download` sets its own phase before it first waits, so no other check can slip in after the
    // idle above.
    if (wanted) await download(wanted.version);
    if (!update && isAskedFor) await sayUpToDate();
  }

  /** Offers the update, and tells whether the user takes it now. */
  async function isWanted({ version, releaseNotes }: AvailableUpdate): Promise<boolean> {
    const question = t(
      "Zentarro %@ is now available—you have %@. Would you like to download it now?",
      version,
      currentVersion,
    );
    const answer = await options.prompt({
      kind: "info",
      message: t("A new version of Zentarro is available!"),
      detail: [question, releaseNotesText(releaseNotes)].filter(Boolean).join("\n\n"),
      buttons: [t("Install Update"), t("Remind Me Later"), t("Skip This Version")],
      defaultButton: 0,
      dismissAnswer: 1,
    });
    // The answers are button positions, so the order above is tied to these numbers. Answer 1
    // stores nothing: the version comes up again at the next due check.
    if (answer === 2) await store({ skippedVersion: version });
    return answer === 0;
  }

  async function download(version: string): Promise<void> {
    readyVersion = version;
    phase = "downloading";
    options.showProgress(0);
    try {
      // No version is passed: the source fetches what its last check found, still the offered one
      // because `phase` held off other checks.
      await source.download(options.showProgress);
    } catch (error) {
      phase = "idle";
      options.showProgress(undefined);
      await showError(error);
      return;
    }
    options.showProgress(undefined);
    phase = "ready";
    await offerInstall();
  }

  async function offerInstall(): Promise<void> {
    const answer = await options.prompt({
      kind: "info",
      message: t("A new version of Zentarro is ready to install!"),
      detail: t(
        "Zentarro %@ has been downloaded and is ready to use! Would you like to install it and relaunch Zentarro now?",
        readyVersion,
      ),
      buttons: [t("Install and Relaunch"), t("Install on Quit")],
      defaultButton: 0,
      dismissAnswer: 1,
    });
    // The other answer needs nothing here: a later check that the user asks for brings this offer
    // back.
    if (answer === 0) options.installAndRelaunch();
  }

  async function sayUpToDate(): Promise<void> {
    const answer = await options.prompt({
      kind: "info",
      message: t("You're up to date!"),
      detail: t("Zentarro %@ is currently the newest version available.", currentVersion),
      buttons: [t("OK"), t("Version History")],
      defaultButton: 0,
      dismissAnswer: 0,
    });
    if (answer === 1) await options.openVersionHistory();
  }

  async function showError(error: unknown): Promise<void> {
    const firstLine = message(failureWording(error)).split("\n", 1)[0]?.trim();
    const detail = [t("An error occurred while checking for updates."), firstLine];
    await options.prompt({
      kind: "warning",
      message: t("Update Error!"),
      detail: detail.filter(Boolean).join("\n\n"),
      buttons: [t("OK")],
      defaultButton: 0,
      dismissAnswer: 0,
    });
  }

  return {
    async start(): Promise<void> {
      // Must come first: with empty settings a check would seem due even where it is turned off.
      settings = await readSettings(settingsFile);
      // Unreferenced, the timer doesn't keep the process alive.
      timer = setInterval(checkWhenDue, HOUR_MS).unref();
      checkWhenDue();
    },
    stop(): void {
      clearInterval(timer);
    },
    /** Ends with the last prompt. */
    checkForUpdates: (): Promise<void> => check(true),
    settings: (): UpdateSettings => ({
      available: true,
      automaticChecks: settings.automaticChecks !== false,
    }),
    async setAutomaticChecks(automaticChecks: boolean): Promise<void> {
      await store({ automaticChecks });
      if (automaticChecks) checkWhenDue();
    },
  };
}

async function readSettings(file: string): Promise<StoredSettings> {
  try {
    const stored: unknown = JSON.parse(await readFile(file, "utf8"));
    // A list or a bare value counts as no settings, and null spreads to an empty object. The
    // fields' types aren't checked, which is why `checkWhenDue` tests the time itself.
    return typeof stored === "object" && !Array.isArray(stored) ? { ...stored } : {};
  } catch {
    return {};
  }
}
