/*
 * Draws the wizard's first step, where the app is chosen and, in screenshots mode, the part of its
 * listing that the upload goes to. The component keeps nothing itself: values come from the flow's
 * store, and each choice is handed to the flow, whose store then draws the step again. When
 * loading has ended without apps, it offers to load them once more.
 */
import type { ReactElement } from "react";
import { useStore } from "zustand";
import type { ASCFlowMode } from "#domain/appStoreConnect/uploadPlan/ASCFlowMode.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Select } from "#page/ui/controls/Select.tsx";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import type { AppStoreSurface } from "../flow/AppStoreUploadFlowState.ts";
import styles from "./wizard.module.css";

/**
 * The order of the keys is the order of the options in the menu. The values are English keys,
 * translated when the options are built.
 */
const SURFACES: Readonly<Record<AppStoreSurface, string>> = {
  version: "App Store version",
  customPage: "Custom Product Pages",
  experiment: "Experiment",
};

interface AppStepProps {
  readonly flow: AppStoreUploadFlow;
  readonly mode: ASCFlowMode;
}

export function AppStep({ flow, mode }: AppStepProps): ReactElement {
  // An `appId` of "" means that no app is chosen. It matches the first option of the menu, "Choose
  // an app".
  const { apps, appId, surface, busy } = useStore(flow.store);
  // Undefined while no app is chosen or the chosen one isn't in the list, and then the line below
  // the menu is left out.
  const bundleId = apps.find(({ app }) => app.id === appId)?.app.attributes.bundleId;
  // `flow.selectSurface` and `flow.selectApp` are passed on without their object, so they have to
  // work without `this`. The note on missing apps waits for `busy` to end, or it would show during
  // the first load.
  return (
    <div className={styles.form}>
      {mode === "screenshots" && (
        <div className={styles.field}>
          <span className={styles.label}>{t("Destination")}</span>
          <Select
            label={t("Destination")}
            width="100%"
            value={surface}
            options={(Object.keys(SURFACES) as AppStoreSurface[]).map((value) => ({
              value,
              label: t(SURFACES[value]),
            }))}
            onChange={flow.selectSurface}
          />
        </div>
      )}
      <div className={styles.field}>
        <span className={styles.label}>{t("App")}</span>
        <Select
          label={t("App")}
          width="100%"
          value={appId}
          options={[
            { value: "", label: t("Choose an app") },
            ...apps.map(({ app }) => ({ value: app.id, label: app.attributes.name })),
          ]}
          onChange={flow.selectApp}
        />
        {bundleId !== undefined && <p className={styles.bundleId}>{bundleId}</p>}
      </div>
      {!busy && apps.length === 0 && (
        <div className={styles.field}>
          <p>{t("No apps available.")}</p>
          <Button onClick={() => void flow.load()}>{t("Reload Apps")}</Button>
        </div>
      )}
    </div>
  );
}
