import type { ReactElement } from "react";
import { UploadToGooglePlayDialog } from "../uploads/googlePlay/UploadToGooglePlayDialog.tsx";
import { ManageLanguagesDialog } from "./locale/ManageLanguagesDialog.tsx";
import { SvgDialog } from "./svg/SvgDialog.tsx";

/** The place of a dialog that is yet to be built, with the props that it will be opened with. */
type Planned<Props = object> = ((props: Props) => ReactElement) | undefined;

interface FolderImportProps {
  readonly rowId: string;
  readonly folder: FileSystemDirectoryEntry;
}

/**
 * The dialogs of an open project, by the names with which `useEditor().openDialog` opens them. They
 * may take anything of `OpenProject` as props.
 */
export const EDITOR_DIALOGS = {
  manageLanguages: ManageLanguagesDialog,
  translations: undefined as Planned,
  svg: SvgDialog,
  folderImport: undefined as Planned<FolderImportProps>,
  uploadToGooglePlay: UploadToGooglePlayDialog,
};
