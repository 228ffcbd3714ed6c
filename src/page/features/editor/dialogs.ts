import { UploadToAppStoreConnectDialog } from "../uploads/appStoreConnect/UploadToAppStoreConnectDialog.tsx";
import { UploadToGooglePlayDialog } from "../uploads/googlePlay/UploadToGooglePlayDialog.tsx";
import { LocaleFolderImportDialog } from "./import/LocaleFolderImportDialog.tsx";
import { ManageLanguagesDialog } from "./locale/ManageLanguagesDialog.tsx";
import { ShowcaseSheet } from "./showcase/ShowcaseSheet.tsx";
import { SvgDialog } from "./svg/SvgDialog.tsx";
import { TranslationTableDialog } from "./translations/TranslationTableDialog.tsx";

/**
 * The dialogs of an open project, by the names with which `useEditor().openDialog` opens them. They
 * may take anything of `OpenProject` as props.
 */
export const EDITOR_DIALOGS = {
  manageLanguages: ManageLanguagesDialog,
  translations: TranslationTableDialog,
  svg: SvgDialog,
  folderImport: LocaleFolderImportDialog,
  uploadToAppStoreConnect: UploadToAppStoreConnectDialog,
  showcase: ShowcaseSheet,
  uploadToGooglePlay: UploadToGooglePlayDialog,
};
