/*
 * Lets the user save the App Store Connect upload log to a chosen file, and lets the page add
 * notes to that log. Arguments from the page are typed as they please, so a note is checked for
 * type and size before it reaches the log.
 */
import { isJsonRecord } from "#domain/core/json.ts";
import { handleServices } from "../handleServices.ts";
import { t } from "../hostLanguage.ts";
import type { DesktopShell } from "../shell/DesktopShell.ts";
import type { ASCUploadLog } from "../stores/appStoreConnect/createASCUploadLog.ts";

const LONGEST_MESSAGE = 200;
const LONGEST_KEY = 60;
const LONGEST_VALUE = 4000;
const MOST_DETAILS = 20;

/** The services of `host.appStoreConnect` for the upload log. */
export function registerUploadLogHandlers(shell: DesktopShell, log: ASCUploadLog): void {
  handleServices(shell, {
    appStoreConnect: {
      exportUploadLog: async (window) => {
        const dialog = {
          title: t("Save App Store Connect Upload Log"),
          fileName: "asc-upload-log.txt",
          filters: [{ name: t("Text file"), extensions: ["txt"] }],
        };
        const destination = await shell.chooseSavePath(dialog, window);
        if (!destination) return false;
        await log.exportTo(destination);
        return true;
      },
      /** A note that breaks a limit is dropped: no page fills the disk. */
      uploadNote: (message, details, error) => {
        if (typeof message !== "string" || message.length > LONGEST_MESSAGE) return;
        if (!isJsonRecord(details)) return;
        const entries = Object.entries(details);
        const short = entries.filter(isShortDetail);
        // One unfit detail drops the whole note: of 5 entries with 4 that pass, 4 < 5 returns
        // early. A note with 21 fit entries is dropped as well.
        if (entries.length > MOST_DETAILS || short.length < entries.length) return;
        // An overlong error is cut, not refused: of 5000 characters the first 4000 are kept.
        log.note(
          message,
          short,
          typeof error === "string" ? error.slice(0, LONGEST_VALUE) : undefined,
        );
      },
    },
  });
}

/**
 * Null, arrays and nested objects fail, as their typeof is "object". Numbers and booleans are
 * measured by their text.
 */
function isShortDetail(
  entry: [key: string, value: unknown],
): entry is [string, string | number | boolean] {
  const [key, value] = entry;
  return (
    key.length <= LONGEST_KEY &&
    ["string", "number", "boolean"].includes(typeof value) &&
    String(value).length <= LONGEST_VALUE
  );
}
