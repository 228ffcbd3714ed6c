import { type ReactElement, useEffect, useState } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import type { UpdateSettings } from "#shared/services/shellServices.ts";
import { Field, Group, SectionHeading } from "./paneLayout.tsx";

/** Shown where the application updates itself. The host tells in messages of its own what it finds. */
export function UpdatesGroup(): ReactElement | null {
  const [settings, setSettings] = useState<UpdateSettings>();
  useEffect(() => {
    host.updateSettings().then(setSettings, logFailure);
  }, []);
  if (!settings?.available) return null;

  const setAutomaticChecks = (automaticChecks: boolean) => {
    setSettings({ ...settings, automaticChecks });
    host.setAutomaticUpdateChecks(automaticChecks).catch(logFailure);
  };
  return (
    <section aria-label={t("Updates")}>
      <SectionHeading>{t("Updates")}</SectionHeading>
      <Group>
        <Switch
          spread
          label={t("Automatically check for updates")}
          checked={settings.automaticChecks}
          onChange={setAutomaticChecks}
        />
        <Field label={t("Software update")}>
          <Button onClick={() => void host.checkForUpdates().catch(logFailure)}>
            {t("Check for Updates…")}
          </Button>
        </Field>
      </Group>
    </section>
  );
}

function logFailure(error: unknown): void {
  console.error("The update settings didn't answer", error);
}
