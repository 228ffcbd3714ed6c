/** The linter's rule `house/arrows`: imports run as the pictures in docs/architecture.md show. */
import { readFileSync } from "node:fs";
import path from "node:path";

/**
 * @typedef {{ source: { value?: unknown } | null }} Importing
 * @typedef {{ filename: string, report: (problem: { node: Importing, message: string }) => void }} Context
 */

const ROOT = path.resolve(import.meta.dirname, "..");
const [floors = [], features = []] = readPictures();

const arrows = {
  /** @param {Context} context */
  create(context) {
    /** @param {Importing} node */
    const check = (node) => {
      const file = path.relative(ROOT, context.filename).replaceAll(path.sep, "/");
      const message = objection(file, node.source?.value);
      if (message !== undefined) context.report({ node, message });
    };
    return {
      ImportDeclaration: check,
      ImportExpression: check,
      ExportAllDeclaration: check,
      ExportNamedDeclaration: check,
      TSImportType: check,
    };
  },
};

export default { meta: { name: "house" }, rules: { arrows } };

/**
 * @param {string} file
 * @param {unknown} name
 */
function objection(file, name) {
  if (typeof name !== "string" || !/^[#.]/.test(name) || name.startsWith("#resources/")) return;
  if (name.startsWith("../../")) return "Two folders up: name the path from its root (#domain/…).";
  const imported = name.startsWith("#")
    ? `src/${name.slice(1)}`
    : path.posix.join(path.dirname(file), name);

  const [floor, floorBelow] = [file, imported].map(floorOf);
  if (!leadsDown(floor, floorBelow)) return missing(floor, floorBelow);
  const [feature, used] = [file, imported].map(featureOf);
  const isDrawn = features.some(([from, to]) => from === feature && to === used);
  if (feature && used && feature !== used && !isDrawn) return missing(feature, used);
}

/** @param {string} file */
const floorOf = (file) => /^src\/(?:page\/)?([^/]+)\//.exec(file)?.[1];

/** @param {string} file */
const featureOf = (file) => /^src\/page\/features\/([^/]+)\//.exec(file)?.[1];

/**
 * A floor uses all that lie below it.
 * @param {string | undefined} from
 * @param {string | undefined} to
 * @returns {boolean}
 */
function leadsDown(from, to) {
  return from === to || floors.some(([above, below]) => above === from && leadsDown(below, to));
}

/**
 * @param {string | undefined} from
 * @param {string | undefined} to
 */
function missing(from, to) {
  return `docs/architecture.md has no arrow from "${from}" to "${to}".`;
}

/** The arrows of each picture. */
function readPictures() {
  const text = readFileSync(path.join(ROOT, "docs/architecture.md"), "utf8");
  return [...text.matchAll(/^```mermaid\n(.*?)^```/gms)].map(([, picture = ""]) =>
    picture.split("\n").flatMap((line) => {
      const stops = line.split("-->").map((stop) => stop.split("&").map((name) => name.trim()));
      return stops.flatMap((users, at) =>
        users.flatMap((user) => (stops[at + 1] ?? []).map((used) => [user, used])),
      );
    }),
  );
}
