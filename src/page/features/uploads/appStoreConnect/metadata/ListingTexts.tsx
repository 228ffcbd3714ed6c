import { type ReactElement, useState } from "react";
import type { ASCMetadataEdits } from "#domain/appStoreConnect/metadata/ASCMetadataEdits.ts";
import { ASCMetadataEditing } from "#domain/appStoreConnect/metadata/ASCMetadataEditing.ts";
import type { ASCVersionLocaleDraft } from "#domain/appStoreConnect/metadata/ASCVersionLocaleDraft.ts";
import { StringMap } from "#domain/core/StringMap.ts";
import { Wording, wording } from "#domain/core/Wording.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { ConfirmDialog } from "#page/ui/ConfirmDialog.tsx";
import { TextField } from "#page/ui/controls/TextField.tsx";
import { LinkButton } from "#page/ui/LinkButton.tsx";
import { MetadataField } from "./MetadataField.tsx";
import styles from "./ListingTexts.module.css";

/**
 * These names are both the keys into the draft and the order on the screen, as with the version
 * fields below.
 */
const APP_INFO_FIELDS = ["name", "subtitle", "privacyPolicyUrl"] as const;
const VERSION_FIELDS = [
  "whatsNew",
  "promotionalText",
  "description",
  "keywords",
  "supportUrl",
  "marketingUrl",
] as const;

interface ListingTextsProps {
  readonly edits: ASCMetadataEdits;
  readonly versionId: string;
  /** None when the version has no text in any language. */
  readonly locale: string | undefined;
  /**
   * Takes a function rather than finished edits, so that a change is applied to the edits of that
   * moment. Edits captured at render could be out of date and undo another change.
   */
  readonly onEdit: (edit: (edits: ASCMetadataEdits) => ASCMetadataEdits) => void;
}

/** What the store says of one version in one language. */
export function ListingTexts(props: ListingTextsProps): ReactElement {
  const { edits, versionId, locale, onEdit } = props;
  const appInfo = edits.appInfos.find((draft) => draft.locale === locale);
  // The whole list is kept, not just the shown draft, since mayCopy needs to know whether there is
  // another language to copy to.
  const ofVersion = edits.versions.filter((draft) => draft.versionId === versionId);
  const draft = ofVersion.find((each) => each.locale === locale);
  return (
    <div className={styles.texts}>
      <div className={styles.group}>
        <span>{t("Copyright")}</span>
        <TextField
          key={versionId}
          label={t("Copyright")}
          value={edits.copyrights[versionId] ?? ""}
          onChange={(text) =>
            onEdit((now) => ({
              ...now,
              copyrights: StringMap.with(now.copyrights, versionId, text),
            }))
          }
        />
        <p className={styles.muted}>{t("Applies to all locales for this version.")}</p>
      </div>
      {appInfo && (
        // A field of its own for each language: one field's steps back would mix them.
        <section key={appInfo.id} className={styles.section}>
          <h3 className={styles.heading}>{t("App Info (shared across versions)")}</h3>
          {APP_INFO_FIELDS.map((field) => (
            <MetadataField
              key={field}
              field={field}
              text={appInfo[field]}
              onChange={(text) =>
                onEdit((now) => ({
                  ...now,
                  appInfos: replaced(now.appInfos, { id: appInfo.id, [field]: text }),
                }))
              }
            />
          ))}
        </section>
      )}
      {draft && (
        <section key={`version ${draft.id}`} className={styles.section}>
          <h3 className={styles.heading}>
            {t("This Version")} · {draft.locale}
          </h3>
          {VERSION_FIELDS.map((field) => (
            <div key={field} className={styles.group}>
              <MetadataField
                field={field}
                text={draft[field]}
                onChange={(text) =>
                  onEdit((now) => ({
                    ...now,
                    versions: replaced(now.versions, { id: draft.id, [field]: text }),
                  }))
                }
              />
              {field === "whatsNew" && mayCopy(draft, ofVersion) && (
                <CopyToAll
                  lost={ASCMetadataEditing.lostToCopy(edits, draft)}
                  onCopy={() => onEdit((now) => ASCMetadataEditing.copyWhatsNew(now, draft))}
                />
              )}
            </div>
          ))}
        </section>
      )}
      {!appInfo && !draft && <p>{t("No editable metadata for this locale.")}</p>}
    </div>
  );
}

interface CopyToAllProps {
  /** The languages that have release notes of their own. */
  readonly lost: readonly string[];
  /**
   * Called at once when no text would be lost, otherwise only when the user confirms.
   */
  readonly onCopy: () => void;
}

function CopyToAll(props: CopyToAllProps): ReactElement {
  // Set only when there is text to lose. The dialog is mounted while this is true, and its onClose
  // resets it.
  const [isAsking, setIsAsking] = useState(false);
  return (
    <>
      <LinkButton
        className={styles.copy}
        onClick={() => (props.lost.length > 0 ? setIsAsking(true) : props.onCopy())}
      >
        {t("Copy to all locales")}
      </LinkButton>
      {isAsking && (
        <ConfirmDialog
          title={t("Replace “%@”", t("What's New"))}
          message={message(
            wording("The text in these languages will be replaced: %@", Wording.list(props.lost)),
          )}
          confirmLabel={t("Replace")}
          onConfirm={props.onCopy}
          onClose={() => setIsAsking(false)}
        />
      )}
    </>
  );
}

/**
 * Lays the edited fields over the draft with the same id and keeps the rest of it. With { id: "a",
 * subtitle: "New" }, only the subtitle of draft "a" changes; the other drafts stay the same
 * objects, and an unknown id changes nothing.
 */
function replaced<Draft extends { readonly id: string }>(
  drafts: readonly Draft[],
  edited: { readonly id: string } & Partial<Draft>,
): readonly Draft[] {
  // The edited fields are spread last, or the old values would win.
  return drafts.map((draft) => (draft.id === edited.id ? { ...draft, ...edited } : draft));
}

/** English release notes may stand in until they are translated. */
function mayCopy(
  { locale, whatsNew }: ASCVersionLocaleDraft,
  ofVersion: readonly ASCVersionLocaleDraft[],
): boolean {
  // By prefix and without regard to case, "en-US" and "en-GB" may be copied from and "de-DE" may
  // not. Blank notes would only erase others, and a version with a single language has nowhere to
  // copy to.
  return locale.toLowerCase().startsWith("en") && whatsNew.trim() !== "" && ofVersion.length > 1;
}
