/** Finds every English text that the application can look up in the interface catalogs. */
import { readdirSync, readFileSync } from "node:fs";
import path from "node:path";
import { type ESTree, parseSync, Visitor } from "vite";
import { ASCAppStoreVersionAttributes } from "#domain/appStoreConnect/ASCAppStoreVersion.ts";
import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import { ASCExperiment } from "#domain/appStoreConnect/ASCExperiment.ts";
import {
  ASCMetadataSaveSummary,
  ASCUploadSummary,
} from "#domain/appStoreConnect/ASCUploadSummary.ts";
import { ASCScreenshotSyncResult } from "#domain/appStoreConnect/screenshotSync/ASCScreenshotSyncResult.ts";
import { DeviceCategory, DEVICE_CATEGORIES } from "#domain/deviceFrames/DeviceCategory.ts";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { DeviceFrameGroup } from "#domain/deviceFrames/DeviceFrameGroup.ts";
import { GRADIENT_PRESETS } from "#domain/document/fills/gradientPresets.ts";
import {
  OTHER_DEFAULT_SHAPE_TYPES,
  SHAPE_LABELS,
  SHAPE_MENU_TYPES,
  SHAPE_PLURAL_LABELS,
} from "#domain/document/shapes/shapeTypes.ts";
import { ShowcaseAspectPreset } from "#domain/export/ShowcaseAspectPreset.ts";
import { ShowcaseOutputSize } from "#domain/export/ShowcaseOutputSize.ts";
import { GP_IMAGE_TYPES, GPImageType } from "#domain/googlePlay/GPImageType.ts";
import { GPUploadCounts } from "#domain/googlePlay/GPUploadCounts.ts";
import {
  LOCALE_OVERRIDE_FIELDS,
  LocaleOverrideField,
} from "#domain/localization/LocaleOverrideField.ts";
import { StoreCredentialsStatus } from "#domain/store/StoreCredentialsStatus.ts";
import { installAppMenu } from "#host/installAppMenu.ts";
import { ScriptedShell } from "#test/ScriptedShell.ts";
import { storeSentences } from "./storeSentences.ts";

const SOURCE = path.resolve(import.meta.dirname, "../src");
/** The folder of the catalogs, one a language. */
export const CATALOGS = path.resolve(import.meta.dirname, "../resources/ui-locales");

/** One in each state that has texts of its own, the last a running one. */
const EXPERIMENTS: readonly ASCExperiment[] = [
  { id: "", attributes: {} },
  ...[
    "PREPARE_FOR_SUBMISSION",
    "READY_FOR_REVIEW",
    "WAITING_FOR_REVIEW",
    "IN_REVIEW",
    "ACCEPTED",
    "APPROVED",
    "REJECTED",
    "COMPLETED",
    "STOPPED",
  ].map((state) => ({ id: "", attributes: { state } })),
  { id: "", attributes: { startDate: "2026-01-01" } },
];

/** The wordings of a summary by its total and two other counts, none of which exceeds the total. */
function summaries(text: (total: number, one: number, other: number) => string): string[] {
  const counts = [
    [1, 1, 1],
    [2, 1, 1],
    [2, 1, 2],
    [2, 2, 1],
    [2, 2, 2],
  ] as const;
  return counts.map(([total, one, other]) => text(total, one, other).replaceAll("2", "%lld"));
}

/** Those of versions that the store may be asked for. */
const VERSION_STATES = [
  undefined,
  "PREPARE_FOR_SUBMISSION",
  "READY_FOR_REVIEW",
  "WAITING_FOR_REVIEW",
  "IN_REVIEW",
  "ACCEPTED",
  "REJECTED",
  "METADATA_REJECTED",
  "DEVELOPER_REJECTED",
  "INVALID_BINARY",
  "PENDING_DEVELOPER_RELEASE",
  "PENDING_APPLE_RELEASE",
  "PROCESSING_FOR_APP_STORE",
  "READY_FOR_SALE",
  "REMOVED_FROM_SALE",
  "DEVELOPER_REMOVED_FROM_SALE",
  "REPLACED_WITH_NEW_VERSION",
].map((appStoreState) =>
  ASCAppStoreVersionAttributes.displayState({ versionString: "", appStoreState }),
);

/** What calls pass in place of a text, with the texts that this can be. */
const PASSED_TEXTS: Readonly<Record<string, readonly string[]>> = {
  "ASCDisplayType.label(type)": ASCDisplayType.USER_SELECTABLE.map(ASCDisplayType.label),
  "group.displayTypeLabel": [],
  caveat: ASCDisplayType.USER_SELECTABLE.map(ASCDisplayType.uploadCaveat).filter(
    (text) => text !== undefined,
  ),
  "ASCExperiment.statusText(experiment)": EXPERIMENTS.map(ASCExperiment.statusText),
  "ASCExperiment.guidance(experiment)": EXPERIMENTS.map(ASCExperiment.guidance),
  "ASCScreenshotSyncResult.completionTitle(processing)": [0, 1].map(
    ASCScreenshotSyncResult.completionTitle,
  ),
  "ASCDisplayType.label(displayType)": [],
  "ASCDisplayType.label(set.displayType)": [],
  "ASCDisplayType.label(target.displayType)": [],
  // Those of devices are the same in every language.
  "ASCDisplayType.shortLabel(type)": ASCDisplayType.USER_SELECTABLE.filter(
    ASCDisplayType.isCreativeAsset,
  ).map(ASCDisplayType.shortLabel),
  imageTypeLabel: [],
  "GPImageType.label(imageType)": [],
  // Of a report, which stays English.
  "phraseOf(context)": [],
  // Found where they are composed.
  "ASCDestinationPlan.title(destination)": [],
  "version.versionLabel": [],
  "issue.scope": [],
  state: [],
  "GPImageType.label(type)": GP_IMAGE_TYPES.map(GPImageType.label),
  "GPImageType.label(detectedAssetType)": [],
  "GPImageType.REQUIREMENTS": [GPImageType.REQUIREMENTS],
  "DeviceCategory.label(category)": DEVICE_CATEGORIES.map(DeviceCategory.label),
  "SHAPE_LABELS[type]": [...SHAPE_MENU_TYPES, ...OTHER_DEFAULT_SHAPE_TYPES].map(
    (type) => SHAPE_LABELS[type],
  ),
  "PRESET_LABELS[name]": ["Soft", "Medium", "Strong"],
  "color.name": DeviceFrameCatalog.groups
    .filter((group) => !DeviceFrameGroup.prefersVariantMenu(group) && group.colorGroups.length > 1)
    .flatMap((group) => group.colorGroups.map(({ name }) => name)),
  "SHAPE_LABELS[shape.type]": Object.values(SHAPE_LABELS),
  "LocaleOverrideField.label(field)": LOCALE_OVERRIDE_FIELDS.map(LocaleOverrideField.label),
  "preset.label": GRADIENT_PRESETS.map(({ label }) => label),
  "format.label": ShowcaseAspectPreset.ALL.map(({ label }) => label),
  "size.label": ShowcaseOutputSize.ALL.map(({ label }) => label),
  "size.caption": ShowcaseOutputSize.ALL.map(({ caption }) => caption),
  "SHAPE_PLURAL_LABELS[type]": Object.values(SHAPE_PLURAL_LABELS),
  // Of a notification.
  "`${files} could not be read`": [
    "1 image file could not be read",
    "%lld image files could not be read",
  ],
  "`${exported} exported${project}`": [
    "1 screenshot exported",
    "%lld screenshots exported",
    "1 screenshot exported · %@",
    "%lld screenshots exported · %@",
  ],
  // Found where they come from: in the menu bar, and in what the page passes to `host.notify`.
  label: [],
  title: [],
  body: [],
  // Of errors, which stay English, and of alerts, whose callers look them up.
  message: [],
  "props.message": [],
  // What the stores' checks, uploads and failures say: storeSentences finds most of it.
  error: [],
  notice: [],
  text: [
    ...summaries((totalScreenshots, localizationCount, versionCount) =>
      ASCUploadSummary.message({ totalScreenshots, localizationCount, versionCount }),
    ),
    ...summaries((fieldCount, localeCount, versionCount) =>
      ASCMetadataSaveSummary.message({ fieldCount, localeCount, versionCount }),
    ),
  ],
  "issue.message": [],
  hint: [],
  "tooltips[status.kind]": [],
  "labelOf(status, tooltips)": ["None in this size", "No screenshots"],
  "verification.reason": [],
  reason: [],
  advice: [],
  "ASCAppStoreVersionAttributes.displayState(version.attributes)": VERSION_STATES,
  "ASCAppStoreVersionAttributes.displayState(planned.attributes)": [],
  "ASCDisplayType.acceptedSizeDescription(type)": [
    "%@ portrait or landscape",
    "%@ portrait only",
    "%@ landscape only",
    ASCDisplayType.acceptedSizeDescription("CREATIVE_SEARCH_RESULTS"),
  ],
  "StoreCredentialsStatus.title(status)": (
    ["demoMode", "connected", "readyToTest", "finishSetup"] as const
  ).map(StoreCredentialsStatus.title),
  "GPUploadCounts.text(flow.plannedCounts())": summaries((screenshots, rows, languages) =>
    GPUploadCounts.text({ rows, screenshots, languages }),
  ),
  "GPUploadCounts.text(summary.counts)": [],
  "GPUploadCounts.text(counts)": [],
  "failureSummary(error)": [],
  "GPUploadCounts.listed(flow.plannedCounts())": summaries((screenshots, rows, languages) =>
    GPUploadCounts.listed({ rows, screenshots, languages }),
  ),
  "StoreRowPlan.sizeAndCountSummary(plan)": ["%@ · 1 screenshot", "%@ · %lld screenshots"],
};

export function interfaceTexts(): ReadonlySet<string> {
  const files = readdirSync(SOURCE, { recursive: true, encoding: "utf8" });
  const code = files.filter((file) => /(?<!\.test)\.tsx?$/.test(file));
  return new Set([...menuBarTexts(), ...code.flatMap(textsOfFile)].map((text) => text.trim()));
}

function menuBarTexts(): readonly string[] {
  const shell = new ScriptedShell("", { isInstalled: false });
  const ignore = (): void => {};
  const actions = { send: ignore, revealDataDirectory: ignore, checkForUpdates: ignore };
  const language = { code: "en", label: "" };
  installAppMenu(shell, actions).showLanguages({
    locales: [language, language],
    activeCode: "en",
    isBase: true,
    canRevert: true,
    canEditTranslations: true,
  });
  const labels = shell.menus.flatMap(({ label, items }) => [
    label.replace("&", ""),
    ...items.map((item) => (item.kind === "separator" ? "" : item.label)),
  ]);
  return labels.filter(Boolean);
}

function textsOfFile(file: string): readonly string[] {
  const code = readFileSync(path.join(SOURCE, file), "utf8");
  const written = (node: ESTree.Node): string => code.slice(node.start, node.end);
  const lookUps = new Set(["t", "message", "wording"]);
  const passed: ESTree.Argument[] = [];
  const senses: string[] = [];
  /** The texts that the file's records and constants have under a name. */
  const fields = new Map<string, string[]>();
  const addField = (name: string, value: ESTree.Node): void => {
    const text = textOf(value);
    if (text === undefined) return;
    fields.set(name, [...(fields.get(name) ?? []), text]);
  };
  const { program } = parseSync(file, code);
  new Visitor({
    ImportSpecifier({ imported, local }) {
      if (lookUps.has(written(imported))) lookUps.add(local.name);
    },
    CallExpression({ callee, arguments: values }) {
      const name = written(callee);
      const [first] = values;
      if (!first) return;
      if (lookUps.has(name)) passed.push(first);
      if (name === "inSense") senses.push(inSense(...values.map(textOf)));
      if (name === "host.notify" || name === "ports.notify") passed.push(...values);
      // The shell's name for `t`; canvases move by numbers with it.
      if (/\btranslate$/.test(name) && textOf(first) !== undefined) passed.push(first);
    },
    Property({ key, value }) {
      addField(written(key), value);
    },
    VariableDeclarator({ id, init }) {
      if (!init || id.type !== "Identifier") return;
      addField(id.name, init);
      // A table of texts, which calls look up as TABLE[key].
      if (init.type !== "ObjectExpression") return;
      for (const property of init.properties) {
        if (property.type === "Property") addField(id.name, property.value);
      }
    },
  }).visit(program);

  const textsOf = (value: ESTree.Argument): readonly string[] => {
    // The stores' sentences that differ in a part of them: storeSentences tells what they can be.
    if (value.type === "TemplateLiteral" && !Object.hasOwn(PASSED_TEXTS, written(value))) return [];
    const text = textOf(value);
    if (text !== undefined) return [text];
    if (value.type === "ConditionalExpression") {
      return [...textsOf(value.consequent), ...textsOf(value.alternate)];
    }
    const expression = written(value);
    const field =
      value.type === "MemberExpression"
        ? written(value.computed ? value.object : value.property)
        : expression;
    const texts = PASSED_TEXTS[expression] ?? fields.get(field);
    if (texts) return texts;
    throw new Error(`${file}: which texts can "${expression}" be? Add it to PASSED_TEXTS`);
  };
  return [...passed.flatMap(textsOf), ...senses, ...storeSentences(file, code, program)];
}

function inSense(text?: string, sense?: string): string {
  return `${text} (${sense})`;
}

function textOf(node: ESTree.Node): string | undefined {
  return node.type === "Literal" && typeof node.value === "string" ? node.value : undefined;
}
