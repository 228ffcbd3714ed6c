/*
 * Draws the wizard's second step, in which the user picks what the upload will change. The surface
 * chosen in the step before decides between versions, custom product pages and an experiment; the
 * last two have pickers of their own. Versions are listed here with a checkbox each, and the
 * choice is kept in the flow's store.
 */
import type { ReactElement } from "react";
import { useStore } from "zustand";
import {
  type ASCAppStoreVersion,
  ASCAppStoreVersionAttributes,
} from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import { ASCFlowMode } from "#domain/appStoreConnect/uploadPlan/ASCFlowMode.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { Checkbox } from "#page/ui/controls/Checkbox.tsx";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import { ASCCreateVersions } from "../pickers/ASCCreateVersions.tsx";
import { ASCCustomPageSelection } from "../pickers/ASCCustomPageSelection.tsx";
import { ASCExperimentSelection } from "../pickers/ASCExperimentSelection.tsx";
import styles from "./wizard.module.css";

interface VersionStepProps {
  readonly flow: AppStoreUploadFlow;
  readonly mode: ASCFlowMode;
}

/** What of the chosen app is changed. */
export function VersionStep({ flow, mode }: VersionStepProps): ReactElement {
  // Only the surface is selected, so other changes in the store don't draw this component again by
  // themselves.
  const surface = useStore(flow.store, (state) => state.surface);
  return (
    <div className={styles.form}>
      {surface === "version" && <Versions flow={flow} mode={mode} />}
      {surface === "customPage" && <ASCCustomPageSelection flow={flow} />}
      {surface === "experiment" && <ASCExperimentSelection flow={flow} />}
    </div>
  );
}

/**
 * Several versions can be selected at once, as each checkbox adds or takes away its own id.
 */
function Versions({ flow, mode }: VersionStepProps): ReactElement {
  const { versions, selectedVersions } = useStore(flow.store);
  // Depends on the mode, so a version can be open to one kind of upload and not to the other.
  // Those that can't be selected stay in the list, disabled, with their state beside them.
  const isSelectable = (version: ASCAppStoreVersion) => ASCFlowMode.isSelectable(version, mode);
  // `some` is false for an empty list, so the advice to create a version shows both when there are
  // none and when none can be selected. The means to create one is offered in either case.
  return (
    <>
      <div>
        {versions.map((version) => (
          <div key={version.id} className={styles.version}>
            <Checkbox
              label={nameOf(version)}
              checked={selectedVersions.has(version.id)}
              disabled={!isSelectable(version)}
              onChange={(checked) => flow.selectVersion(version.id, checked)}
            />
            <span className={styles.muted}>
              {message(ASCAppStoreVersionAttributes.displayState(version.attributes))}
            </span>
          </div>
        ))}
      </div>
      {!versions.some(isSelectable) && <p>{t("Create an editable version to continue.")}</p>}
      <ASCCreateVersions flow={flow} mode={mode} />
    </>
  );
}

/**
 * A display platform of "iOS" and version 2.1 give "iOS · Version 2.1" in English. Without a
 * platform to show, the name begins with the word for "App".
 */
function nameOf({ attributes }: ASCAppStoreVersion): string {
  const platform = ASCAppStoreVersionAttributes.displayPlatform(attributes) ?? t("App");
  return `${platform} · ${t("Version %@", attributes.versionString)}`;
}
