import { type ReactElement, useState } from "react";
import type { Point } from "#domain/core/geometry.ts";
import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { isOwnEvent } from "#page/lib/isOwnEvent.ts";
import { PointMenu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import { DashedAddButton } from "../DashedAddButton.tsx";
import type { EditorStore } from "../store/EditorStore.ts";
import styles from "./AddRowButton.module.css";

/** The empty place below the last row; its menu adds rows for the App Store's own pictures. */
export function AddRowButton({ store }: { readonly store: EditorStore }): ReactElement {
  const [menuAt, setMenuAt] = useState<Point>();
  const { addRow, addCreativeAssetRow } = store.getState();
  return (
    <div
      className={styles.strip}
      onContextMenu={(event) => {
        if (!isOwnEvent(event)) return;
        event.preventDefault();
        setMenuAt({ x: event.clientX, y: event.clientY });
      }}
    >
      <DashedAddButton label={t("Add new row")} width="100%" height={64} onClick={() => addRow()} />
      {menuAt && (
        <PointMenu
          label={t("App Store Header & Search")}
          at={menuAt}
          width={300}
          onClose={() => setMenuAt(undefined)}
        >
          <MenuSection>
            {ASCDisplayType.creativeCases.map((type) => (
              <TextMenuItem key={type} onClick={() => addCreativeAssetRow(type)}>
                {t(ASCDisplayType.label(type))}
              </TextMenuItem>
            ))}
          </MenuSection>
        </PointMenu>
      )}
    </div>
  );
}
