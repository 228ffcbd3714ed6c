/*
 * Lets the user pick a version and a language and edit the texts that belong to them, with the
 * errors of the metadata summary above. The two picks are local state, while the texts come from
 * the flow's store and go back through flow.editMetadata, which the fields call.
 */
import { type ReactElement, useState } from "react";
import { useStore } from "zustand";
import {
  type ASCAppStoreVersion,
  ASCAppStoreVersionAttributes,
} from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import { ASCMetadataEditing } from "#domain/appStoreConnect/metadata/ASCMetadataEditing.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { Select } from "#page/ui/controls/Select.tsx";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import { ListingTexts } from "./ListingTexts.tsx";
import { LocaleList } from "./LocaleList.tsx";
import styles from "./ASCMetadataEditor.module.css";

interface ASCMetadataEditorProps {
  readonly flow: AppStoreUploadFlow;
  /** The project's first language. */
  readonly baseLocale: string;
}

/** The listing texts of the chosen versions, language by language. Nothing is written here. */
export function ASCMetadataEditor({
  flow,
  baseLocale,
}: ASCMetadataEditorProps): ReactElement | null {
  const { metadata, metadataSummary, versions, selectedVersions } = useStore(flow.store);
  const [versionId, setVersionId] = useState<string>();
  const [chosenLocale, setChosenLocale] = useState<string>();
  const selected = versions.filter(({ id }) => selectedVersions.has(id));
  // Worked out on each render instead of being corrected in the state: before a pick, or when the
  // picked version is no longer selected, the first selected one is shown.
  const version = selected.find(({ id }) => id === versionId) ?? selected[0];
  // This return has to stay below the hooks, which React needs to run in the same order on each
  // render.
  if (!metadata || !version) return null;

  const locales = ASCMetadataEditing.locales(metadata, version.id, baseLocale);
  // The pick itself is kept when a version lacks the language. After fr-FR, a version without it
  // shows its first language, and going back shows fr-FR again. Without any locales this is
  // undefined.
  const locale = locales.find((each) => each === chosenLocale) ?? locales[0];
  const errors = metadataSummary?.errors ?? [];
  return (
    <div className={styles.editor}>
      <div className={styles.bar}>
        <Select
          label={t("Select a version")}
          value={version.id}
          options={selected.map((each) => ({ value: each.id, label: versionName(each) }))}
          onChange={setVersionId}
        />
        <span className={styles.muted}>{t("Review the store text")}</span>
      </div>
      {errors.length > 0 && (
        <p role="alert" className={styles.errors}>
          {errors.map((error) => message(error)).join("\n")}
        </p>
      )}
      <div className={styles.columns}>
        <LocaleList
          locales={locales}
          shown={locale}
          edits={metadata}
          versionId={version.id}
          onChange={setChosenLocale}
        />
        <ListingTexts
          edits={metadata}
          versionId={version.id}
          locale={locale}
          onEdit={flow.editMetadata}
        />
      </div>
    </div>
  );
}

function versionName({ attributes }: ASCAppStoreVersion): string {
  // Reads like "macOS · 3.0", with a general word in front when the platform has no display name.
  const platform = ASCAppStoreVersionAttributes.displayPlatform(attributes) ?? t("App");
  return `${platform} · ${attributes.versionString}`;
}
