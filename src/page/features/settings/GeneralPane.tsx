/*
 * Edits the general settings: language, appearance, the defaults for new rows, the project order,
 * the inspector and the zoom. Each control reads its value from the shared settings store and
 * writes it back at once, so there is nothing to confirm or undo on closing. Two choices do more
 * than store a value: a new language also offers a restart, and moving shape editing to the
 * inspector also shows the inspector. The function that saves the open project is only handed on,
 * to the storage group and the restart prompt.
 */
import { type ReactElement, useState } from "react";
import { useStore } from "zustand";
import { InspectorPrefs } from "#page/settings/inspectorPrefs.ts";
import { AppLanguage } from "#shared/AppLanguage.ts";
import type { Appearance } from "#shared/services/shellServices.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { type AppSettings, appSettings } from "#page/settings/appSettings.ts";
import { ZoomLevel } from "#page/settings/ZoomLevel.ts";
import { Select, type SelectOption } from "#page/ui/controls/Select.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { DefaultDevicePicker } from "./DefaultDevicePicker.tsx";
import { DiagnosticsField } from "./DiagnosticsField.tsx";
import type { PaneProps } from "./PaneProps.ts";
import { Field, Group, Note } from "./paneLayout.tsx";
import { RestartPrompt } from "./RestartPrompt.tsx";
import { sizeOptions } from "./sizeOptions.ts";
import { StorageGroup } from "./StorageGroup.tsx";

/**
 * The empty value stands for following the system, and is what the override holds when no language
 * was picked.
 */
const languages = () => [
  { value: "", label: t("System") },
  ...AppLanguage.available.map((code) => ({ value: code, label: AppLanguage.displayName(code) })),
];

/**
 * Built on each render, as the lists with translated labels here are, so that t isn't called while
 * the module loads.
 */
const appearances = (): readonly SelectOption<Appearance>[] => [
  { value: "auto", label: t("Auto") },
  { value: "light", label: t("Light") },
  { value: "dark", label: t("Dark") },
];

/**
 * The choices 1 to 10: index 0 gives the value 1, index 9 the value 10. The value stays a number,
 * and only the label is text.
 */
const TEMPLATE_COUNTS = Array.from({ length: 10 }, (_, index) => ({
  value: index + 1,
  label: String(index + 1),
}));

const projectOrders = (): readonly SelectOption<AppSettings["projectSortOrder"]>[] => [
  { value: "creation", label: t("By creation date") },
  { value: "alphabetical", label: t("Alphabetically") },
];

/**
 * The setting holds the factor and the label shows it as a percentage: 1.5 reads "150%".
 */
const ZOOMS = ZoomLevel.PRESETS.map((value) => ({ value, label: ZoomLevel.label(value) }));

export function GeneralPane({ saveOpenProject }: PaneProps): ReactElement {
  const settings = useStore(appSettings);
  const change = appSettings.setState;
  // Local to the pane, so the offer is gone once the pane is left, while the chosen language stays
  // stored.
  const [offersRestart, setOffersRestart] = useState(false);
  return (
    <>
      <Group>
        <Field label={t("Language")}>
          <Select
            label={t("Language")}
            value={settings.appLanguageOverride}
            options={languages()}
            onChange={(appLanguageOverride) => {
              // Stored before the restart is offered, so "Later" keeps the choice for the next
              // launch. Picking "System" offers the restart as well.
              change({ appLanguageOverride });
              setOffersRestart(true);
            }}
          />
        </Field>
        <Field label={t("Appearance")}>
          <Select
            label={t("Appearance")}
            value={settings.appearance}
            options={appearances()}
            onChange={(appearance) => change({ appearance })}
          />
        </Field>
        <Field label={t("Default screenshot size")}>
          <Select
            label={t("Default screenshot size")}
            value={settings.defaultScreenshotSize}
            options={sizeOptions(settings.defaultScreenshotSize)}
            onChange={(defaultScreenshotSize) => change({ defaultScreenshotSize })}
          />
        </Field>
        <Field label={t("Default device frame")}>
          <DefaultDevicePicker />
        </Field>
        <Field label={t("Screenshots per new row")}>
          <Select
            label={t("Screenshots per new row")}
            value={settings.defaultTemplateCount}
            options={TEMPLATE_COUNTS}
            onChange={(defaultTemplateCount) => change({ defaultTemplateCount })}
          />
        </Field>
        <Switch
          spread
          label={t("Ask before deleting rows and screenshots")}
          checked={settings.confirmBeforeDeleting}
          onChange={(confirmBeforeDeleting) => change({ confirmBeforeDeleting })}
        />
        <Field label={t("Project order")}>
          <Select
            label={t("Project order")}
            value={settings.projectSortOrder}
            options={projectOrders()}
            onChange={(projectSortOrder) => change({ projectSortOrder })}
          />
        </Field>
        <Switch
          spread
          label={t("Edit selected shapes in the inspector")}
          checked={settings.selectionInspector}
          onChange={(selectionInspector) => {
            change({ selectionInspector });
            // Shapes can't be edited in a sidebar that is hidden, so switching on brings it up.
            // Switching off leaves the sidebar as it is, since it also holds the row settings.
            if (selectionInspector) InspectorPrefs.show();
          }}
        />
        <Note>
          {t(
            "Shape properties move from the bar below the canvas into the sidebar, and come back to the bar while the sidebar is hidden. Click the row name or press Esc to return to row settings.",
          )}
        </Note>
        <Field label={t("Default zoom level")}>
          <Select
            label={t("Default zoom level")}
            value={settings.defaultZoomLevel}
            options={ZOOMS}
            onChange={(defaultZoomLevel) => change({ defaultZoomLevel })}
          />
        </Field>
      </Group>
      <StorageGroup saveOpenProject={saveOpenProject} />
      <Group>
        <DiagnosticsField />
      </Group>
      {offersRestart && (
        <RestartPrompt saveOpenProject={saveOpenProject} onClose={() => setOffersRestart(false)} />
      )}
    </>
  );
}
