/** Finds every English text that the application can look up in the interface catalogs. */
import { readdirSync, readFileSync } from "node:fs";
import path from "node:path";
import { type ESTree, parseSync, Visitor } from "vite";
import { ASCDisplayType } from "#domain/appStoreConnect/ASCDisplayType.ts";
import { DeviceCategory, DEVICE_CATEGORIES } from "#domain/deviceFrames/DeviceCategory.ts";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { DeviceFrameGroup } from "#domain/deviceFrames/DeviceFrameGroup.ts";
import { GRADIENT_PRESETS } from "#domain/document/fills/gradientPresets.ts";
import { SHAPE_LABELS, SHAPE_PLURAL_LABELS } from "#domain/document/shapes/shapeTypes.ts";
import { ShowcaseAspectPreset } from "#domain/export/ShowcaseAspectPreset.ts";
import { ShowcaseOutputSize } from "#domain/export/ShowcaseOutputSize.ts";
import { GP_IMAGE_TYPES, GPImageType } from "#domain/googlePlay/GPImageType.ts";
import {
  LOCALE_OVERRIDE_FIELDS,
  LocaleOverrideField,
} from "#domain/localization/overrides/LocaleOverrideField.ts";
import { installAppMenu } from "#host/installAppMenu.ts";
import { ScriptedShell } from "#test/ScriptedShell.ts";

const SOURCE = path.resolve(import.meta.dirname, "../src");
/** The folder of the catalogs, one a language. */
export const CATALOGS = path.resolve(import.meta.dirname, "../resources/ui-locales");

const labelsOf = (records: readonly { readonly label: string }[]) =>
  records.map(({ label }) => label);

/** Labels that records have in English, by what calls pass to `t`. */
const LABELS: Readonly<Record<string, readonly string[]>> = {
  "ASCDisplayType.label": ASCDisplayType.USER_SELECTABLE.map(ASCDisplayType.label),
  "group.displayTypeLabel": [],
  "GPImageType.label": GP_IMAGE_TYPES.map(GPImageType.label),
  "DeviceCategory.label": DEVICE_CATEGORIES.map(DeviceCategory.label),
  "color.name": DeviceFrameCatalog.groups
    .filter((group) => !DeviceFrameGroup.prefersVariantMenu(group) && group.colorGroups.length > 1)
    .flatMap((group) => group.colorGroups.map(({ name }) => name)),
  SHAPE_LABELS: Object.values(SHAPE_LABELS),
  SHAPE_PLURAL_LABELS: Object.values(SHAPE_PLURAL_LABELS),
  "LocaleOverrideField.label": LOCALE_OVERRIDE_FIELDS.map(LocaleOverrideField.label),
  "preset.label": labelsOf(GRADIENT_PRESETS),
  "format.label": labelsOf(ShowcaseAspectPreset.ALL),
  "size.label": labelsOf(ShowcaseOutputSize.ALL),
  "size.caption": ShowcaseOutputSize.ALL.map(({ caption }) => caption),
  PRESET_LABELS: ["Soft", "Medium", "Strong"],
  // The menu bar itself tells these.
  label: [],
};

/** What the stores' sentences name, and have no other place in the code. */
const NAMES: readonly string[] = [
  // Those of devices are the same in every language.
  ...ASCDisplayType.creativeCases.map(ASCDisplayType.shortLabel),
  // The states of versions.
  "prepare for submission",
  "ready for review",
  "waiting for review",
  "in review",
  "accepted",
  "rejected",
  "metadata rejected",
  "developer rejected",
  "invalid binary",
  "pending developer release",
  "pending apple release",
  "processing for app store",
  "ready for sale",
  "removed from sale",
  "developer removed from sale",
  "replaced with new version",
];

/**
 * Joins the menu bar's labels, the fixed names and whatever the source files pass to a look-up;
 * the set drops repetitions.
 */
export function interfaceTexts(): ReadonlySet<string> {
  const files = readdirSync(SOURCE, { recursive: true, encoding: "utf8" });
  // Takes .ts and .tsx files but not tests, whose texts the application never shows.
  const code = files.filter((file) => /(?<!\.test)\.tsx?$/.test(file));
  const texts = [...menuBarTexts(), ...NAMES, ...code.flatMap(textsOfFile)];
  // Texts that differ only in the blanks around them become one key.
  return new Set(texts.map((text) => text.trim()));
}

/**
 * Installs the real menu on a scripted shell and reads the labels from it, so they need no list
 * here.
 */
function menuBarTexts(): readonly string[] {
  const shell = new ScriptedShell("", { isInstalled: false });
  const ignore = (): void => {};
  const actions = { send: ignore, revealDataDirectory: ignore, checkForUpdates: ignore };
  const language = { code: "en", label: "" };
  // The flags are all on and two languages are given, so that items which depend on them can be
  // among the menus read below.
  installAppMenu(shell, actions).showLanguages({
    locales: [language, language],
    activeCode: "en",
    isBase: true,
    canRevert: true,
    canEditTranslations: true,
  });
  // The ampersand in a menu's title is no part of the text: "&File" is looked up as "File".
  const labels = shell.menus.flatMap(({ label, items }) => [
    label.replace("&", ""),
    ...items.map((item) => (item.kind === "separator" ? "" : item.label)),
  ]);
  // Drops the separators, which have no label.
  return labels.filter(Boolean);
}

/**
 * Works in two passes: the visitor first collects look-ups and named texts from the whole file,
 * then textsOf resolves the look-ups. Resolving during the visit would miss constants that are
 * declared below their use.
 */
function textsOfFile(file: string): readonly string[] {
  const code = readFileSync(path.join(SOURCE, file), "utf8");
  const written = (node: ESTree.Node): string => code.slice(node.start, node.end);
  // Functions whose first argument is a text to look up; aliases from the file's imports join them
  // during the visit.
  const lookUps = new Set(["t", "wording"]);
  const passed: ESTree.Argument[] = [];
  const senses: string[] = [];
  /** The texts that the file's records and constants have under a name. */
  const fields = new Map<string, string[]>();
  // Values that aren't plain strings are skipped. Texts under the same name add up wherever they
  // stand in the file: two records with the labels "A" and "B" give label both, since scopes
  // aren't told apart.
  const addField = (name: string, value: ESTree.Node): void => {
    const text = textOf(value);
    if (text === undefined) return;
    fields.set(name, [...(fields.get(name) ?? []), text]);
  };
  const { program } = parseSync(file, code);
  new Visitor({
    ImportSpecifier({ imported, local }) {
      // After an import of t as say, calls of say count too. The imports must be visited before
      // those calls.
      if (lookUps.has(written(imported))) lookUps.add(local.name);
    },
    CallExpression({ callee, arguments: values }) {
      // Callees are compared as they are written, so t(…) matches and other.t(…) does not.
      const name = written(callee);
      const [first] = values;
      if (!first) return;
      if (lookUps.has(name)) passed.push(first);
      // The text and its sense form one key together, so it is kept apart from passed and needs no
      // resolving.
      if (name === "inSense") senses.push(inSense(...values.map(textOf)));
      // The host looks up the titles.
      if (name === "host.notify" || name === "ports.notify") passed.push(first);
      // The shell's name for `t`; canvases move by numbers with it.
      if (/\btranslate$/.test(name) && textOf(first) !== undefined) passed.push(first);
    },
    Property({ key, value }) {
      // Lets a look-up such as t(item.label) find each text that the file's objects have under
      // label.
      addField(written(key), value);
    },
    VariableDeclarator({ id, init }) {
      // Destructured variables have no single name to file a text under.
      if (!init || id.type !== "Identifier") return;
      addField(id.name, init);
      // A table of texts, which calls look up as TABLE[key].
      if (init.type !== "ObjectExpression") return;
      // The values are filed under the table's name as well as under their keys: TITLES = { a:
      // "X", b: "Y" } gives TITLES both texts, and a only "X".
      for (const property of init.properties) {
        if (property.type === "Property") addField(id.name, property.value);
      }
    },
  }).visit(program);

  // Tells all texts that an argument can be. It tries a plain string, then both branches of a
  // condition, then LABELS and at last the file's own names.
  const textsOf = (value: ESTree.Argument): readonly string[] => {
    const text = textOf(value);
    if (text !== undefined) return [text];
    if (value.type === "ConditionalExpression") {
      // Branches are resolved like arguments, so conditions may be nested.
      return [...textsOf(value.consequent), ...textsOf(value.alternate)];
    }
    const name = written(nameOf(value));
    // For item.label this is label, the name under which the records' texts were filed. TABLE[key]
    // has no such field and goes by the table's name.
    const field = value.type === "MemberExpression" && !value.computed ? value.property : undefined;
    // LABELS comes first and is asked by the full expression, so "size.label" and "format.label"
    // stay apart though both end in label.
    const texts = LABELS[name] ?? fields.get(field ? written(field) : name);
    // An empty list counts as an answer: entries such as "group.displayTypeLabel" add no texts
    // here but keep the error below away.
    if (texts) return texts;
    // Stops the whole run, since a look-up that can't be resolved would otherwise leave its texts
    // out of the catalogs unnoticed.
    throw new Error(`${file}: which texts can "${written(value)}" be? Add them to LABELS`);
  };
  return [...passed.flatMap(textsOf), ...senses];
}

/** The function that an argument calls, or the table that it looks into. */
function nameOf(value: ESTree.Argument): ESTree.Node {
  // ASCDisplayType.label(type) is known as ASCDisplayType.label, whatever its arguments.
  if (value.type === "CallExpression") return value.callee;
  // SHAPE_LABELS[type] is known as SHAPE_LABELS; other expressions go by their full wording.
  return value.type === "MemberExpression" && value.computed ? value.object : value;
}

/**
 * For example "Open" and "verb" become "Open (verb)".
 */
function inSense(text?: string, sense?: string): string {
  return `${text} (${sense})`;
}

/**
 * Template strings give undefined even without placeholders, and so do numbers and names.
 */
function textOf(node: ESTree.Node): string | undefined {
  return node.type === "Literal" && typeof node.value === "string" ? node.value : undefined;
}
