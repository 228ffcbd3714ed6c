/** A document open in the editor's canvas, without a host: what it saves stays in the page. */
import type { ReactElement } from "react";
import { useStore } from "zustand";
import { ProjectData } from "#domain/document/ProjectData.ts";
import { SvgContent } from "#domain/document/shapes/SvgContent.ts";
import { useEditorShortcuts } from "#page/features/editor/canvas/input/useEditorShortcuts.ts";
import { EditorContext, type EditorServices } from "#page/features/editor/EditorContext.ts";
import { RowView } from "#page/features/editor/rows/RowView.tsx";
import type { EditorHost, ShapeClipboard } from "#page/features/editor/store/EditorHost.ts";
import { createEditorStore, type EditorStore } from "#page/features/editor/store/EditorStore.ts";
import { heldPress } from "#page/lib/heldPress.ts";
import { idleHands } from "#page/lib/idleHands.ts";
import { wholePicture } from "#page/lib/imageFiles.ts";
import { UiProvider } from "#page/ui/UiProvider.tsx";
import type { LoadedImage } from "#render/resources/LoadedImage.ts";
import { createResourceLoader, type ResourceLoader } from "#render/resources/ResourceLoader.ts";
import { textContentHeight } from "#render/text/measureText.ts";

/**
 * The lists and the clipboard are the same objects that the editor was given or that its host
 * fills, so a test can hold on to them and read the present state after each action.
 */
export interface OpenedEditor {
  readonly store: EditorStore;
  readonly loader: ResourceLoader;
  /** The documents saved so far, as text. */
  readonly saves: readonly string[];
  readonly clipboard: ShapeClipboard;
  /** The file names shown in the file manager. */
  readonly revealed: readonly string[];
  /** Picks an entry of the application's menu bar. */
  readonly pickInMenuBar: (command: string) => void;
  /** All rows of the document, with the editor's keys working. */
  readonly element: ReactElement;
}

export interface OpenEditorOptions {
  /** The project's decoded pictures, by file name. */
  readonly images?: Readonly<Record<string, LoadedImage>>;
  /** Stands after the rows, and reaches the editor as all panels do. */
  readonly panel?: ReactElement;
}

export function openEditor(document: ProjectData, options: OpenEditorOptions = {}): OpenedEditor {
  const { images = {} } = options;
  const projectLoader = createResourceLoader("project", () => Promise.resolve([]));
  // A picture from the options wins over the loader's own; a name that the options lack still goes
  // to the loader.
  const image = (fileName: string) => images[fileName] ?? projectLoader.image(fileName);
  // `onScreen` has a lookup of its own, so it needs the same replacement; without it the given
  // pictures would be found through `loader.image` but not through `loader.onScreen`.
  const onScreen = { ...projectLoader.onScreen, image };
  // The spread comes first so that the replacements after it win. A loaded picture carries its
  // width and height, so the same lookup also answers for the size.
  const loader: ResourceLoader = { ...projectLoader, image, onScreen, imageSize: image };
  const saves: string[] = [];
  const revealed: string[] = [];
  const clipboard: ShapeClipboard = { copied: undefined, textStyle: undefined };
  const editorHost: EditorHost = {
    projectId: "project",
    saveProject: async (text) => {
      // Saves are added in the order of the calls, and the promise resolves to undefined, so the
      // store gets no answer to act on.
      saves.push(text);
    },
    // Copies nothing, but reports each wanted target as done: copies to "a.png" and "b.png" give
    // ["a.png", "b.png"].
    copyResources: (copies) => Promise.resolve(copies.map(({ to }) => to)),
    copyFonts: () => Promise.resolve(),
    writeResource: () => Promise.resolve(),
    readPicture: wholePicture,
    pruneImages: () => Promise.resolve([]),
    pruneFonts: loader.cleanupFonts,
    imageSize: loader.imageSize,
    clipboard,
    heldPress,
    idleHands,
    textHeight: textContentHeight,
  };
  const store = createEditorStore(document, "Project", editorHost);
  const services: EditorServices = {
    store,
    fontRegistry: loader.fontRegistry,
    subscribeFontRegistry: loader.subscribeFontRegistry,
    importFonts: () => Promise.resolve(undefined),
    openDialog: () => {},
    // Looks only in the pictures of the options, so one that just the loader knows gets an empty
    // address.
    resourceUrl: (fileName) => addressOf(images[fileName]),
    imageSize: loader.imageSize,
    svgSize: (markup) => {
      // As long as the loader has no picture for this markup the answer is undefined, and no size
      // is worked out.
      const decoded = loader.svg(markup);
      return decoded && SvgContent.naturalSize(markup, decoded);
    },
    revealResource: (fileName) => void revealed.push(fileName),
  };
  // Belongs to this call alone, so `pickInMenuBar` reaches just the listeners that were added
  // through this call's host.
  const menuListeners = new Set<(command: string) => void>();
  const pageHost: Pick<typeof host, "onMenuCommand" | "pruneProjectFonts"> = {
    pruneProjectFonts: () => Promise.resolve([]),
    onMenuCommand: (listener) => {
      menuListeners.add(listener);
      return () => menuListeners.delete(listener);
    },
  };
  // This has to happen before the element is rendered, so that its parts find a host. A second
  // call replaces the whole object: parts that subscribe after it join the newer editor's
  // listeners, even if they belong to the older one.
  Object.assign(globalThis, { host: pageHost });
  const element = (
    <UiProvider>
      <EditorContext value={services}>
        <Rows store={store} loader={loader} />
        {options.panel}
      </EditorContext>
    </UiProvider>
  );
  // Runs the listeners at once, one after the other. Before the element is rendered there may be
  // none, and then the command is lost, not kept for later.
  const pickInMenuBar = (command: string) => menuListeners.forEach((listener) => listener(command));
  return { store, loader, saves, clipboard, revealed, pickInMenuBar, element };
}

interface RowsProps {
  readonly store: EditorStore;
  readonly loader: ResourceLoader;
}

/**
 * Listens to the document alone, so a change elsewhere in the store doesn't draw this list again
 * by itself. The shortcuts are hooked up here, once for the editor; within each row a key would be
 * handled as many times as there are rows.
 */
function Rows({ store, loader }: RowsProps): ReactElement {
  const document = useStore(store, (state) => state.document);
  useEditorShortcuts(store);
  return (
    <>
      {document.rows.map((row, index) => (
        <RowView
          key={row.id}
          row={row}
          localeState={ProjectData.resolvedLocaleState(document)}
          store={store}
          loader={loader}
          index={index}
          isLast={index === document.rows.length - 1}
        />
      ))}
    </>
  );
}

/**
 * Only a canvas can write itself out as a data address. A missing picture, or one with another
 * kind of source, gives an empty string.
 */
function addressOf(image: LoadedImage | undefined): string {
  return image?.source instanceof HTMLCanvasElement ? image.source.toDataURL() : "";
}
