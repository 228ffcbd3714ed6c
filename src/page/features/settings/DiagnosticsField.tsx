/*
 * Fetches the diagnostics from the host, has the host copy them and confirms this on the button. A
 * failure is only logged.
 */
import { type ReactElement, useState } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Field, Note } from "./paneLayout.tsx";

/** Copies what support needs to know of this installation. */
export function DiagnosticsField(): ReactElement {
  // Lives in the component, so the button offers copying anew after the pane was left and opened
  // again.
  const [isCopied, setIsCopied] = useState(false);
  const copy = async () => {
    try {
      await host.copyText(await host.diagnostics());
      // Set only after both the reading and the copying have succeeded.
      setIsCopied(true);
    } catch (error) {
      console.error("Couldn't copy the diagnostics", error);
    }
  };
  return (
    <>
      <Field label={t("Diagnostics")}>
        <Button onClick={() => void copy()}>
          {isCopied ? t("Copied") : t("Copy Diagnostics")}
        </Button>
      </Field>
      <Note>
        {t(
          "Paste this into a support email so we can match your report. It contains version and setup details only — no project content.",
        )}
      </Note>
    </>
  );
}
