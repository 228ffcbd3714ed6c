import { takeOut } from "#domain/core/takeOut.ts";
import type { GPEdit } from "#domain/googlePlay/GPEdit.ts";
import { onPageGone } from "../onPageGone.ts";
import type { ShellWindow } from "../shell/DesktopShell.ts";
import type { GooglePlayApi } from "../stores/googlePlay/createGooglePlayApi.ts";

/** The edits that pages have opened. One whose page goes first is discarded. */
export function createPageEdits() {
  const open = new Map<string, { readonly api: GooglePlayApi; readonly untie: () => void }>();

  return {
    /** Opening may wait for another edit to end, and the page go meanwhile. */
    async open(
      window: ShellWindow,
      opening: Promise<{ readonly api: GooglePlayApi; readonly edit: GPEdit }>,
    ): Promise<GPEdit> {
      const untie = onPageGone(window, () => {
        opening
          .then(({ api, edit }) => {
            open.delete(edit.id);
            return api.deleteEdit(edit);
          })
          .catch((error: unknown) => {
            console.error("The edit of a closed page could not be discarded", error);
          });
      });
      try {
        const { api, edit } = await opening;
        open.set(edit.id, { api, untie });
        return edit;
      } catch (error) {
        untie();
        throw error;
      }
    },
    /** The store in which it was open: the live one or the demo. */
    forget({ id }: GPEdit): GooglePlayApi | undefined {
      const edit = takeOut(open, id);
      edit?.untie();
      return edit?.api;
    },
  };
}
