/*
 * Shows a small form for each platform that the domain rules report as still lacking a version in
 * the given mode. The list is derived from the versions in the flow's store, so a form goes away
 * once those versions satisfy the rule. Each form keeps its own typed number, and its button hands
 * platform and text to the flow.
 */
import { type ReactElement, useState } from "react";
import { useStore } from "zustand";
import type { ASCAppStoreVersion } from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import { ASCPlatform } from "#domain/appStoreConnect/ASCPlatform.ts";
import { ASCDestinationChoices } from "#domain/appStoreConnect/uploadPlan/ASCDestinationChoices.ts";
import type { ASCFlowMode } from "#domain/appStoreConnect/uploadPlan/ASCFlowMode.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { TextField } from "#page/ui/controls/TextField.tsx";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import styles from "./pickers.module.css";

interface ASCCreateVersionsProps {
  readonly flow: AppStoreUploadFlow;
  readonly mode: ASCFlowMode;
}

/** Makes a version for each platform of the app that has none to upload to. */
export function ASCCreateVersions({ flow, mode }: ASCCreateVersionsProps): ReactElement {
  const versions = useStore(flow.store, (state) => state.versions);
  return (
    <>
      {ASCDestinationChoices.platformsAwaitingVersion(versions, mode).map((platform) => (
        <CreateVersion key={platform} platform={platform} versions={versions} flow={flow} />
      ))}
    </>
  );
}

interface CreateVersionProps {
  readonly platform: ASCPlatform;
  readonly versions: readonly ASCAppStoreVersion[];
  readonly flow: AppStoreUploadFlow;
}

function CreateVersion({ platform, versions, flow }: CreateVersionProps): ReactElement {
  // The suggestion is computed once, when the form mounts, so later changes of `versions` don't
  // overwrite what was typed. The key by platform in the parent keeps this text with its platform
  // when the list changes.
  const [text, setText] = useState(
    () => ASCDestinationChoices.suggestedVersion(versions, platform) ?? "",
  );
  const label = t("New %@ version", ASCPlatform.displayName(platform));
  // The text is trimmed only to test whether it is blank; `createVersion` receives it as typed.
  return (
    <div className={styles.create}>
      <span>{label}</span>
      <TextField label={label} placeholder={t("Version number")} value={text} onChange={setText} />
      <Button disabled={text.trim() === ""} onClick={() => void flow.createVersion(platform, text)}>
        {t("Create Version")}
      </Button>
    </div>
  );
}
