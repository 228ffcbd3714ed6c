/*
 * Opens a file field's dialog in the page, waits until the user chooses or cancels, and then asks
 * the browser for each file's path. The files stay in the page as objects; only their ids travel,
 * from the evaluation through the array's properties to the path. Cancelling a fresh field gives
 * an empty list.
 */
import type { FilesDialog } from "../DesktopShell.ts";
import type { SteeredPage } from "./SteeredPage.ts";

/** The system's own dialog, opened through a file field; the browser tells the files' true paths. */
export async function chooseFiles(
  page: SteeredPage,
  dialog: FilesDialog,
): Promise<readonly string[]> {
  // The browser's dialog offers all files by itself.
  const accepted = dialog.filters
    .flatMap((filter) => filter.extensions)
    .filter((extension) => extension !== "*")
    .map((extension) => `.${extension}`);
  // `evaluate` won't do here: it asks for a copy by value, while the later steps need the id of
  // the living array.
  const { result } = await page.ask<Evaluation>("Runtime.evaluate", {
    expression: `new Promise((resolve) => {
      const field = document.createElement("input");
      field.type = "file";
      field.multiple = ${dialog.isMultiple === true};
      field.accept = ${JSON.stringify(accepted.join(","))};
      const end = () => {
        field.remove();
        resolve([...field.files]);
      };
      field.onchange = end;
      field.oncancel = end;
      // Held by nothing, it could be thrown away while the dialog is open, and its answer lost.
      document.head.append(field);
      field.click();
    })`,
    awaitPromise: true,
    userGesture: true,
  });
  const list = await page.ask<Properties>("Runtime.getProperties", {
    objectId: result.objectId,
    ownProperties: true,
  });
  // An array's own properties include `length`, which is no file; only the numbered ones are.
  const files = list.result.filter(({ name }) => /^\d+$/.test(name));
  return await Promise.all(
    files.map(async ({ value }) => {
      const info = await page.ask<{ path: string }>("DOM.getFileInfo", value);
      return info.path;
    }),
  );
}

interface Evaluation {
  readonly result: { readonly objectId: string };
}

interface Properties {
  readonly result: readonly {
    readonly name: string;
    readonly value: { readonly objectId: string };
  }[];
}
