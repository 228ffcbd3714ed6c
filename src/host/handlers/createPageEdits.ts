import { onPageGone } from "../onPageGone.ts";
import type { ShellWindow } from "../shell/DesktopShell.ts";
import type { GooglePlayApi } from "../stores/googlePlay/createGooglePlayApi.ts";

/** An edit that is open in Google Play, and the store that opened it: the live one or the demo. */
interface PageEdit {
  readonly id: string;
  readonly api: GooglePlayApi;
}

/** The edits that pages have opened. One whose page goes first is discarded. */
export function createPageEdits() {
  const open = new Map<string, { readonly api: GooglePlayApi; readonly untie: () => void }>();

  return {
    /** Opening may wait for another edit to end, and the page go meanwhile. */
    async open(
      window: ShellWindow,
      packageName: string,
      opening: Promise<PageEdit>,
    ): Promise<string> {
      const untie = onPageGone(window, () => {
        opening
          .then(({ id, api }) => {
            open.delete(id);
            return api.deleteEdit(packageName, id);
          })
          .catch((error: unknown) => {
            console.error("The edit of a closed page could not be discarded", error);
          });
      });
      try {
        const { id, api } = await opening;
        open.set(id, { api, untie });
        return id;
      } catch (error) {
        untie();
        throw error;
      }
    },
    /** The store in which it was open. */
    forget(editId: string): GooglePlayApi | undefined {
      const edit = open.get(editId);
      edit?.untie();
      open.delete(editId);
      return edit?.api;
    },
  };
}
