import type { ReactElement } from "react";
import type { FontSelection } from "#domain/fonts/CustomFont.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Panel } from "#page/ui/menus/Panel.tsx";
import { TriggerButton } from "#page/ui/menus/TriggerButton.tsx";
import { useEditor } from "../EditorContext.ts";
import { FontList } from "./FontList.tsx";
import { fontOfName } from "./fontOfName.ts";
import styles from "./FontPicker.module.css";

interface FontPickerProps {
  /** The stored font name; empty for the system's font. */
  readonly value: string;
  readonly onPick: (selection: FontSelection) => void;
}

export function FontPicker({ value, onPick }: FontPickerProps): ReactElement {
  const { importFonts } = useEditor();
  const pickImported = () => void importFonts().then((selection) => selection && onPick(selection));
  return (
    <Panel
      beside
      title={t("Font")}
      width={240}
      trigger={
        <TriggerButton
          bordered
          title={t("Font")}
          label={value || t("System")}
          className={styles.trigger}
          style={{ fontFamily: fontOfName(value) }}
        />
      }
    >
      {(close) => (
        <FontList
          value={value}
          onPick={(selection) => {
            close();
            onPick(selection);
          }}
          onImport={() => {
            close();
            pickImported();
          }}
        />
      )}
    </Panel>
  );
}
