/*
 * Frames the rows for header and search pictures, with a menu that adds a row and a list of those
 * excluded from the upload. The cards of the included rows arrive as children. Adding and
 * including go through the flow, and the caller is told when a row was added so that it can react.
 */
import type { ReactElement, ReactNode } from "react";
import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { Menu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import type { AppStoreUploadFlow } from "../flow/AppStoreUploadFlow.ts";
import styles from "./HeaderAndSearch.module.css";

interface HeaderAndSearchProps {
  readonly flow: AppStoreUploadFlow;
  /** The destination has no such row. */
  readonly isEmpty: boolean;
  readonly onRowAdded: () => void;
  readonly children: ReactNode;
}

/** The rows for the pictures at the head of a product page and among search results. */
export function HeaderAndSearch(props: HeaderAndSearchProps): ReactElement {
  const { flow, isEmpty, onRowAdded } = props;
  // A plain call, not a subscription, so the list is only as fresh as the last render. The parent
  // in `ASCRowPlanView` subscribes to the whole store and so renders this again on each change.
  const excluded = flow.excludedCreativeRows();
  // Waits for the flow to finish and reports the row only when the result is truthy; otherwise the
  // caller hears nothing.
  const add = async (type: ASCDisplayType) => {
    if (await flow.addCreativeRow(type)) onRowAdded();
  };
  // The advice to add a row needs both lists to be empty, because an excluded row can be included
  // instead of making a new one. An excluded row without a label is shown as "Row".
  return (
    <section aria-label={t("Header & Search")} className={styles.group}>
      <header className={styles.header}>
        <h4 className={styles.heading}>{t("Header & Search")}</h4>
        <Menu
          label={t("Add New Row")}
          align="end"
          trigger={
            <Button>
              {t("Add New Row")}
              <Icon name="chevronDown" size={12} />
            </Button>
          }
        >
          <MenuSection>
            {ASCDisplayType.creativeCases.map((type) => (
              <TextMenuItem key={type} onClick={() => void add(type)}>
                {t(ASCDisplayType.label(type))}
              </TextMenuItem>
            ))}
          </MenuSection>
        </Menu>
      </header>
      {isEmpty && excluded.length === 0 && (
        <p className={styles.muted}>
          {t(
            "Add a row for a product page header or search results image, design it in the editor, then upload again.",
          )}
        </p>
      )}
      {excluded.map(({ id, label }) => (
        <div key={id} className={styles.excluded}>
          <span className={styles.label}>{label || t("Row")}</span>
          <span className={styles.muted}>{t("Excluded from App Store Connect")}</span>
          <Button onClick={() => void flow.includeInUpload(id)}>{t("Include in Upload")}</Button>
        </div>
      ))}
      {props.children}
    </section>
  );
}
