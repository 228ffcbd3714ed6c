/** The shell's code in the page. It runs before the application's own, in every load. */
import { createBridge, type HostLine } from "#shared/createBridge.ts";
import {
  ANSWERED,
  ASK,
  FOCUS_CHANGED,
  MENU_CHOSEN,
  RESIZED,
  SHOW_MENUS,
  SHOW_PROGRESS,
  type ShownMenu,
  type ShownQuestion,
  WAIT,
} from "../shellMessages.ts";
import { type PageSettings, SECRET_BINDING, SECRET_TAKER, SHOW_BOX } from "../wire.ts";
import type { MessageBox } from "../DesktopShell.ts";
import { connectToHost } from "./connectToHost.ts";
import { element } from "./element.ts";
import { keepFromBrowser } from "./keepFromBrowser.ts";
import { makeThumbnail } from "./makeThumbnail.ts";
import { MenuBar } from "./MenuBar.ts";
import { nameShortcutKeys } from "./nameShortcutKeys.ts";
import { PathDialog } from "./PathDialog.ts";
import { ShellLayer } from "./ShellLayer.ts";
import { showDialog } from "./showDialog.ts";
import { showMessageBox } from "./showMessageBox.ts";
import { takeOverStorage } from "./takeOverStorage.ts";

/** The shell writes them around this code. */
declare const pageSettings: PageSettings;

/** The user has let go of the window's edge when nothing changes for so long. */
const RESIZE_END_MS = 150;

if (window === window.top && location.origin === pageSettings.origin) {
  takeOverStorage();
  const line = connectToHost(secretAsker());
  Object.defineProperty(window, "host", { value: createBridge(line, pageSettings.platform) });
  start(line);
}

/** Neither function is left when the application's own code starts to look around. */
function secretAsker(): () => Promise<string> {
  const page = window as unknown as Record<string, unknown>;
  const ask = page[SECRET_BINDING] as (text: string) => void;
  delete page[SECRET_BINDING];
  return () =>
    new Promise((resolve) => {
      page[SECRET_TAKER] = (secret: string) => {
        delete page[SECRET_TAKER];
        resolve(secret);
      };
      ask("");
    });
}

function start(line: HostLine): void {
  const isMac = pageSettings.platform === "darwin";
  // This comes before all that listens for keys.
  nameShortcutKeys(isMac);
  const layer = new ShellLayer(isMac);
  const menuBar = new MenuBar({
    layer,
    choose: ({ id }) => {
      line.notify(MENU_CHOSEN, [id]);
    },
  });
  line.subscribe(SHOW_MENUS, (menus) => {
    menuBar.show(menus as readonly ShownMenu[]);
  });
  line.subscribe(ASK, (question) => {
    void answer(line, layer, question as ShownQuestion);
  });
  Object.defineProperty(window, SHOW_BOX, {
    value: (box: MessageBox) => showMessageBox(layer, box),
  });
  showWaiting(line, layer);
  showTitle(line);

  keepFromBrowser(isMac);
  // The browser asks the host before a page with this listener goes.
  window.addEventListener("beforeunload", (event) => {
    event.preventDefault();
  });
  const tellFocus = (): void => {
    line.notify(FOCUS_CHANGED, [document.hasFocus()]);
  };
  window.addEventListener("focus", tellFocus);
  window.addEventListener("blur", tellFocus);
  tellFocus();
  let resizing = 0;
  window.addEventListener("resize", () => {
    clearTimeout(resizing);
    resizing = window.setTimeout(() => {
      line.notify(RESIZED, []);
    }, RESIZE_END_MS);
  });
}

async function answer(line: HostLine, layer: ShellLayer, question: ShownQuestion): Promise<void> {
  line.notify(ANSWERED, [question.id, await answerTo(line, layer, question)]);
}

async function answerTo(
  line: HostLine,
  layer: ShellLayer,
  question: ShownQuestion,
): Promise<unknown> {
  if (question.kind === "message") return await showMessageBox(layer, question.box);
  if (question.kind === "path") return await new PathDialog(line, layer, question).ask();
  return await makeThumbnail(
    new Blob([question.picture as Uint8Array<ArrayBuffer>]),
    question.maxDimension,
  );
}

/** While the system shows a dialog beside the window, the window's own parts don't react. */
function showWaiting(line: HostLine, layer: ShellLayer): void {
  let end: () => void = () => undefined;
  line.subscribe(WAIT, (isWaiting) => {
    end();
    if (isWaiting !== true) return;
    const dialog = element("dialog", { class: "waiting" });
    dialog.addEventListener("cancel", (event) => {
      event.preventDefault();
    });
    void showDialog<void>(layer, dialog, undefined, (answer) => {
      end = answer;
    });
  });
}

/** The taskbar shows the title, and so the progress of long work. */
function showTitle(line: HostLine): void {
  const show = (fraction?: unknown): void => {
    const progress = typeof fraction === "number" ? `${Math.round(fraction * 100)}% · ` : "";
    document.title = progress + pageSettings.title;
  };
  document.addEventListener("DOMContentLoaded", () => {
    show();
  });
  line.subscribe(SHOW_PROGRESS, show);
}
