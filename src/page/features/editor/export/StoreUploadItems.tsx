import { UploadToAppStoreConnectDialog } from "#page/features/uploads/appStoreConnect/UploadToAppStoreConnectDialog.tsx";
import type { ReactElement } from "react";
import { useStore } from "zustand";
import { UploadToGooglePlayDialog } from "#page/features/uploads/googlePlay/UploadToGooglePlayDialog.tsx";
import { t } from "#page/lib/interfaceLanguage.ts";
import { MenuSection, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import { wizardTitle } from "#page/features/uploads/appStoreConnect/wizard/wizardTitle.ts";
import { useEditor } from "../EditorContext.ts";

/** The entries of the export menu that lead to the stores. */
export function StoreUploadItems(): ReactElement {
  const { store, openDialog } = useEditor();
  const isEmpty = useStore(store, (state) => state.document.rows.length === 0);
  return (
    <MenuSection>
      <TextMenuItem
        disabled={isEmpty}
        onClick={() => openDialog(UploadToAppStoreConnectDialog, { mode: "screenshots" })}
      >
        {wizardTitle("screenshots")}
      </TextMenuItem>
      <TextMenuItem onClick={() => openDialog(UploadToAppStoreConnectDialog, { mode: "metadata" })}>
        {wizardTitle("metadata")}
      </TextMenuItem>
      <TextMenuItem disabled={isEmpty} onClick={() => openDialog(UploadToGooglePlayDialog)}>
        {t("Upload to Google Play…")}
      </TextMenuItem>
    </MenuSection>
  );
}
