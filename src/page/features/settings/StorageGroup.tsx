import type { ReactElement } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { isWeb } from "#page/lib/isWeb.ts";
import { Button } from "#page/ui/Button.tsx";
import { ImportBackupButton } from "../web/ImportBackupButton.tsx";
import { BackupField } from "./BackupField.tsx";
import type { PaneProps } from "./PaneProps.ts";
import { Field, Footnote, Group } from "./paneLayout.tsx";

/** Where the projects are kept, and how to bring them elsewhere. */
export function StorageGroup({ saveOpenProject }: PaneProps): ReactElement {
  if (!isWeb()) {
    return (
      <Group>
        <Field label={t("Project storage")}>
          <Button onClick={() => void host.revealDataDirectory()}>{t("Open in Explorer")}</Button>
        </Field>
        <BackupField saveOpenProject={saveOpenProject} />
      </Group>
    );
  }
  return (
    <>
      <Group>
        <Field label={t("Projects in this browser")}>
          <ImportBackupButton saveOpenProject={saveOpenProject} />
        </Field>
        <BackupField saveOpenProject={saveOpenProject} />
      </Group>
      <Footnote>
        {t(
          "A backup downloads as a zip that the desktop apps can open. Clearing this site's data in the browser deletes these projects.",
        )}
      </Footnote>
    </>
  );
}
