/*
 * Edits the settings for exports: folder, image format, file layout, filename suffix and what
 * happens afterwards. Except for the folder, which the host keeps, each control writes its value
 * straight into the shared settings store, and the pane renders again from there. That keeps the
 * example name below the fields in step with every choice, with no save button between.
 */
import type { ReactElement } from "react";
import { useStore } from "zustand";
import { ExportFileNaming } from "#domain/export/ExportFileNaming.ts";
import { shownKeys } from "#page/lib/commandKeys.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { isWeb } from "#page/lib/isWeb.ts";
import { type AppSettings, appSettings } from "#page/settings/appSettings.ts";
import { Select, type SelectOption } from "#page/ui/controls/Select.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { TextField } from "#page/ui/controls/TextField.tsx";
import { ExportFolderField } from "./ExportFolderField.tsx";
import { Field, Footnote, Group } from "./paneLayout.tsx";

/**
 * Names of formats are the same in each language, so the list can be a constant.
 */
const FORMATS: readonly SelectOption<AppSettings["exportFormat"]>[] = [
  { value: "png", label: "PNG" },
  { value: "jpeg", label: "JPEG" },
];

/**
 * A function, unlike the formats, so that t runs when the pane renders and not already when the
 * module loads.
 */
const schemes = (): readonly SelectOption<AppSettings["exportNamingScheme"]>[] => [
  { value: "standard", label: t("Standard") },
  { value: "fastlane", label: "fastlane" },
];

export function ExportPane(): ReactElement {
  const settings = useStore(appSettings);
  // Zustand merges the object given into the state, so a control passes just its own setting and
  // leaves the others alone.
  const change = appSettings.setState;
  return (
    <>
      {!isWeb() && (
        <>
          <Group>
            <ExportFolderField />
          </Group>
          <Footnote>
            {t(
              "When set, %@ exports directly to this folder without prompting.",
              shownKeys("exportProject"),
            )}
          </Footnote>
        </>
      )}
      <Group>
        <Field label={t("Format")}>
          <Select
            label={t("Format")}
            value={settings.exportFormat}
            options={FORMATS}
            onChange={(exportFormat) => change({ exportFormat })}
          />
        </Field>
      </Group>
      <Group>
        <Field label={t("File layout")}>
          <Select
            label={t("File layout")}
            value={settings.exportNamingScheme}
            options={schemes()}
            onChange={(exportNamingScheme) => change({ exportNamingScheme })}
          />
        </Field>
        <Field label={t("Custom filename suffix")}>
          <TextField
            label={t("Custom filename suffix")}
            placeholder={t("optional")}
            value={settings.exportCustomSuffix}
            onChange={(exportCustomSuffix) => change({ exportCustomSuffix })}
          />
        </Field>
      </Group>
      <Footnote>{exampleName(settings)}</Footnote>
      <Group>
        <Switch
          spread
          label={t("Reveal in Explorer after export")}
          checked={settings.openExportFolderOnSuccess}
          onChange={(openExportFolderOnSuccess) => change({ openExportFolderOnSuccess })}
        />
      </Group>
    </>
  );
}

/** The example for fastlane is English in every interface language. */
function exampleName(settings: AppSettings): string {
  // The suffix is formatted here for display only, and the setting keeps what the user typed. With
  // "my app!" and JPEG the suffix becomes "_my_app", so the standard layout shows
  // "01_Onboarding_en_my_app.jpeg" and the other one "en-US/01_Onboarding_my_app.jpeg". The suffix
  // brings its own separator, which is why none stands before it in either text.
  const { exportNamingScheme, exportCustomSuffix, exportFormat } = settings;
  const suffix = ExportFileNaming.formattedFileSuffix(exportCustomSuffix);
  return exportNamingScheme === "standard"
    ? t("Example: 01_Onboarding_en%@.%@", suffix, exportFormat)
    : `Example: en-US/01_Onboarding${suffix}.${exportFormat} — ready for fastlane deliver`;
}
