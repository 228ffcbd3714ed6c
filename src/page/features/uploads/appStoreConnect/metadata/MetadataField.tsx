/*
 * Renders one labelled editor for a text of the store listing, with a counter beside the label
 * when the field has a limit. The field key alone decides the label, the limit and whether the
 * editor has one line or several. The text is owned by the parent and returns to it through the
 * change callback, so each render judges it afresh.
 */
import type { ReactElement } from "react";
import { ASCMetadataField } from "#domain/appStoreConnect/metadata/ASCMetadataField.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { classes } from "#page/ui/classes.ts";
import { TextArea, TextField } from "#page/ui/controls/TextField.tsx";
import styles from "./MetadataField.module.css";

/**
 * The `Record` type makes the compiler demand a label for each field. The English text is also
 * what `t` is given to look up.
 */
const LABELS: Readonly<Record<ASCMetadataField, string>> = {
  name: "App Name",
  subtitle: "Subtitle",
  privacyPolicyUrl: "Privacy Policy URL",
  whatsNew: "What's New",
  promotionalText: "Promotional Text",
  description: "Description",
  keywords: "Keywords (comma-separated)",
  supportUrl: "Support URL",
  marketingUrl: "Marketing URL",
};

/** The height of the fields that hold several lines. */
const LINES: Partial<Readonly<Record<ASCMetadataField, number>>> = {
  whatsNew: 3,
  promotionalText: 3,
  description: 6,
};

interface MetadataFieldProps {
  readonly field: ASCMetadataField;
  readonly text: string;
  readonly onChange: (text: string) => void;
}

/** A text of the listing. One that is too long stays as it was typed, and says so. */
export function MetadataField({ field, text, onChange }: MetadataFieldProps): ReactElement {
  const label = t(LABELS[field]);
  const limit = ASCMetadataField.limit(field);
  // Only marks the editor and adds a style to the counter; the text is passed on uncut.
  const invalid = ASCMetadataField.exceedsLimit(field, text);
  const editor = { label, value: text, invalid, onChange };
  // Undefined for a field absent from `LINES`: `keywords` gets the one-line editor, `description`
  // a text area of 6 rows.
  const rows = LINES[field];
  return (
    <div className={styles.field}>
      <div className={styles.heading}>
        <span>{label}</span>
        {limit !== undefined && (
          <span className={classes(styles.counter, invalid && styles.exceeded)}>
            {ASCMetadataField.characterCount(text)}/{limit}
          </span>
        )}
      </div>
      {rows === undefined ? (
        <TextField {...editor} type={ASCMetadataField.isURL(field) ? "url" : "text"} />
      ) : (
        <TextArea {...editor} rows={rows} />
      )}
    </div>
  );
}
