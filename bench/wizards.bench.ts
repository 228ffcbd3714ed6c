/** How soon the wizards of both stores answer in the running application: 20 rows in 40 languages. */
import { randomUUID } from "node:crypto";
import type { Locator } from "playwright";
import { StringMap } from "#domain/core/StringMap.ts";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { ASCLanguageMatcher } from "#domain/localization/codes/ASCLanguageMatcher.ts";
import { LOCALE_PRESETS } from "#domain/localization/codes/localePresets.ts";
import { makeSizedRow } from "#test/appStoreConnect.ts";
import { makeDocument, makeLocaleState, makeShape } from "#test/documents.ts";
import { startApplication } from "#test/scenarios/startApplication.ts";
import { AppStoreConnectStandIn } from "#test/stores/AppStoreConnectStandIn.ts";
import { GooglePlayStandIn } from "#test/stores/GooglePlayStandIn.ts";
import { median } from "./support/times.ts";

const LIMIT_MS = 100;
const ROUNDS = 5;
const APP = "com.example.trips";
const ROWS = 20;
const SCREENSHOTS = 3;
/** Both stores take screenshots of this phone. */
const SIZE = { width: 1242, height: 2208 };

/**
 * Languages without an App Store code are dropped before the cut to 40, so that both stores can
 * have the same ones.
 */
const codes = LOCALE_PRESETS.map(({ code }) => code)
  .filter((code) => ASCLanguageMatcher.appStoreLanguageCode(code))
  .slice(0, 40);
/**
 * In the order of `codes`. The filter above has made sure that each code has its counterpart.
 */
const storeLanguages = codes.map((code) => ASCLanguageMatcher.appStoreLanguageCode(code)!);

const appStoreConnect = await AppStoreConnectStandIn.start();
appStoreConnect.addApp("Trips", storeLanguages);
const googlePlay = await GooglePlayStandIn.start();
googlePlay.addApp(APP, codes);
const application = await startApplication({ stores: { appStoreConnect, googlePlay } });
const { page } = application;
/**
 * `exact` holds for names given as strings; Playwright ignores it for regular expressions.
 */
const button = (name: string | RegExp) => page.getByRole("button", { name, exact: true });

/** By action, in the order in which they are first done. */
const times = new Map<string, number[]>();
try {
  await openProject();
  for (let round = 0; round < ROUNDS; round++) {
    await throughAppStore();
    await throughGooglePlay();
  }
} finally {
  // The application goes first, while the stores that it talks to still answer.
  await application.dispose();
  await Promise.all([appStoreConnect.close(), googlePlay.close()]);
}

console.log(
  `${ROWS} rows in ${codes.length} languages, from a click to the picture that answers it:`,
);
for (const [action, each] of times) {
  // An action done once a round has five times, and the third smallest counts. One done twice a
  // round has ten, and the sixth smallest counts.
  const time = median(each);
  const isFine = time <= LIMIT_MS;
  if (!isFine) process.exitCode = 1;
  // `median` sorts a copy, so the first entry is still the earliest time. It is printed but not
  // held to the limit by itself.
  const first = `the first time ${each[0]!.toFixed(0)} ms`;
  console.log(
    `  ${action.padEnd(40)}${time.toFixed(0).padStart(4)} ms (at most ${LIMIT_MS}), ${first}` +
      (isFine ? "" : "  OVER ITS LIMIT"),
  );
}

/**
 * Builds the project outside the page, hands it to the host as JSON and opens it through the
 * interface. With 20 rows of three texts and 40 languages, that is 60 texts with overrides in 39
 * languages, 2,340 in all; the first language has none.
 */
async function openProject(): Promise<void> {
  const rows = Array.from({ length: ROWS }, (_, index) =>
    makeSizedRow(randomUUID(), SIZE.width, SIZE.height, {
      label: `Row ${index + 1}`,
      templateCount: SCREENSHOTS,
      shapes: Array.from({ length: SCREENSHOTS }, (__, column) =>
        makeShape({
          type: "text",
          text: "Plan every trip",
          x: column * SIZE.width + 100,
          y: 100,
          width: 1000,
          height: 300,
          fontSize: 100,
        }),
      ),
    }),
  );
  const texts = rows.flatMap(({ shapes }) => shapes.map(({ id }) => id));
  const overrides = Object.fromEntries(
    codes
      .slice(1)
      .map((code) => [
        code,
        StringMap.from(texts.map((id) => [id, { text: `Plan every trip (${code})` }])),
      ]),
  );
  const json = DocumentEncoder.projectJson(makeDocument(rows, makeLocaleState(codes, overrides)));
  // Playwright passes a single argument into the page, hence the pair.
  await page.evaluate(([name, text]) => host.createProject(name, text), ["Trips", json] as const);
  // The list of projects is read when its screen appears.
  await button("New Project").first().click();
  await page.getByRole("button", { name: /^Blank/ }).click();
  await page.getByRole("button", { name: /^Create/ }).click();
  await button("Back to Projects").click();
  await page.getByRole("button", { name: "Trips" }).click();
  // Waits for a drawn canvas, so that opening the project doesn't run into the first wizard's
  // times.
  await page.locator("canvas[data-rendered]").first().waitFor();
}

/**
 * One pass through the wizard. Steps that go through `wizard` are timed; bare clicks and waits
 * between them are not. Each step needs the screen that the one before it has opened.
 */
async function throughAppStore(): Promise<void> {
  const wizard = await open("App Store", "Sync App Store Screenshots", "Choose an app");
  await page.getByText(APP).waitFor();
  await wizard("to the versions", button("Next"), "Version 1.0");
  await wizard("to the texts", button("Next"), "Promotional Text");
  await wizard("another language's texts", button("ja"), "This Version · ja");
  await wizard("to the plan", button("Continue"), "Upload Options");
  // The check has to be over before the plan is used, or its work would count towards the clicks
  // timed next.
  await page.getByText("Checking existing App Store screenshots…").waitFor({ state: "detached" });
  await usePlan(wizard, "en");
  await button("Review Changes").click();
  // Making the review may take up to two minutes and isn't timed, only what is done in it
  // afterwards.
  await page.getByText("40 of 40 changed sets included").waitFor({ timeout: 120_000 });
  await wizard("include no set", button("Deselect All"));
  await wizard("include every set", button("Select All Changed"));
  await wizard(
    "a set's pictures",
    page.getByRole("button", { name: /^en-US · / }),
    "Current App Store",
  );
  await wizard("close", button("Cancel"));
}

async function throughGooglePlay(): Promise<void> {
  const wizard = await open("Google Play", "Upload to Google Play…", "Package name");
  await page.getByRole("textbox", { name: "Package name" }).fill(APP);
  await wizard("to the plan", button("Next"), "Select All");
  await usePlan(wizard, "en");
  await wizard("close", button("Cancel"));
}

type Wizard = (action: string, target: Locator, answer?: string) => Promise<void>;

/**
 * Gives the function that times every further step under this store's name, so that equal actions
 * of the two stores stay apart. Opening the export menu isn't timed; the click on its command is.
 */
async function open(store: string, command: string, answer: string): Promise<Wizard> {
  const wizard: Wizard = (action, target, text) =>
    keep(`${store}: ${action}`, timeToAnswer(target, text));
  await button("Export options").click();
  await wizard("open", page.getByRole("menuitem", { name: command }), answer);
  return wizard;
}

/**
 * Presses each control twice, so that the second press takes back the first and the plan is left
 * as it was found. Apart from the switch for all languages, both presses are kept under one name.
 */
async function usePlan(wizard: Wizard, language: string): Promise<void> {
  const row = page.getByRole("region", { name: "Row 1", exact: true });
  const all = row.getByRole("switch", { name: "Select All" });
  await wizard("no language", all);
  await wizard("every language", all);
  await wizard("one language", row.getByRole("checkbox", { name: language, exact: true }));
  await wizard("one language", row.getByRole("checkbox", { name: language, exact: true }));
  const second = page.getByRole("checkbox", { name: "Upload Row 2", exact: true });
  await wizard("a row", second);
  await wizard("a row", second);
  // The button's name changes with its state, so the pattern takes either.
  await wizard("open a row's languages", button(/^(?:Expand|Collapse) Row 2$/));
  await wizard("open a row's languages", button(/^(?:Expand|Collapse) Row 2$/));
  // The row isn't pressed: `timeToAnswer` brings what follows a `SECTION` into view.
  await wizard("scroll", row);
}

async function keep(action: string, time: Promise<number>): Promise<void> {
  // The earlier times are read before the new one is awaited. Two overlapping calls for one action
  // would lose a time, so steps must be awaited one by one.
  times.set(action, [...(times.get(action) ?? []), await time]);
}

/**
 * From a press until the text is on the page, if one is named, and the picture is drawn. What can't be
 * pressed is scrolled past.
 */
async function timeToAnswer(target: Locator, text = ""): Promise<number> {
  // The clock runs inside the page, so neither finding the element nor the way between this
  // program and the browser is counted.
  return await target.evaluate(async (element: HTMLElement, answer) => {
    const start = performance.now();
    if (element.tagName === "SECTION") element.nextElementSibling?.scrollIntoView();
    else element.click();
    await new Promise(requestAnimationFrame);
    // Looks once a frame, without a limit of its own. `textContent` also holds hidden text, and a
    // text that was there before the press ends the wait at once, so an answer should be one that
    // the press brings.
    while (!document.body.textContent.includes(answer)) await new Promise(requestAnimationFrame);
    // The frame is drawn before the next message arrives.
    const { port1, port2 } = new MessageChannel();
    await new Promise((resolve) => {
      port1.onmessage = resolve;
      port2.postMessage(undefined);
    });
    return performance.now() - start;
  }, text);
}
