/*
 * Reads the modules of src, tests aside, and checks how they take things from one another. Each
 * file is parsed once into its imports, the members of its exported namespaces and whether it
 * re-exports. Both tests work on that shared list. Imports are compared as strings of a path and a
 * name, so paths have to be relative to src on both sides, with the platform's separators.
 */
import { readdirSync, readFileSync } from "node:fs";
import path from "node:path";
import { parseSync } from "vite";
import { expect, test } from "vitest";

const SOURCE = path.resolve(import.meta.dirname, "../src");

const modules = readdirSync(SOURCE, { recursive: true, encoding: "utf8" })
  .filter((file) => /(?<!\.test)\.tsx?$/.test(file))
  .map(readModule);

test("no module passes on what another one exports", () => {
  expect(modules.filter(({ passesOn }) => passesOn).map(({ file }) => file)).toEqual([]);
});

test("what a namespace collects from its folder, other folders take from the namespace", () => {
  // Maps an imported member to the namespace's file. If domain/a/Moves.ts collects a member from
  // domain/a/tools/move.ts, files in domain/a and below may import it directly; page/b.ts is
  // reported.
  const doors = new Map(
    modules.flatMap(({ file, imports, members }) =>
      members
        .map((name) => imports.get(name))
        .filter((member) => member !== undefined && isBeside(file, member))
        .map((member) => [member, file]),
    ),
  );
  const past = modules.flatMap(({ file, imports }) =>
    [...imports.values()].flatMap((imported) => {
      const door = doors.get(imported);
      return door === undefined || isBeside(door, file) ? [] : `${file}: ${imported}, see ${door}`;
    }),
  );
  // With no namespace found, the next check would pass without having compared anything.
  expect(doors.size).toBeGreaterThan(0);
  expect(past).toEqual([]);
});

/** What a module imports, by its local names, and what its namespaces (`DocumentEditing`) offer. */
function readModule(file: string) {
  const { program, module } = parseSync(file, readFileSync(path.join(SOURCE, file), "utf8"));
  const imports = new Map<string, string>();
  for (const { moduleRequest, entries } of module.staticImports) {
    // `#domain/x.ts` becomes domain/x.ts, and so does `../x.ts` seen from domain/a/b.ts: both
    // spellings give one key.
    const from = moduleRequest.value.startsWith("#")
      ? path.normalize(moduleRequest.value.slice(1))
      : path.join(path.dirname(file), moduleRequest.value);
    for (const { isType, localName, importName } of entries) {
      if (!isType) imports.set(localName.value, `${from} ${importName.name}`);
    }
  }
  // Constants named like `DocumentEditing` count, those like `SOURCE` don't. Of their properties,
  // only those whose value is a plain name are kept, under that local name.
  const members = program.body
    .map((statement) => statement.type === "ExportNamedDeclaration" && statement.declaration)
    .flatMap((exported) =>
      exported && exported.type === "VariableDeclaration" ? exported.declarations : [],
    )
    .filter(({ id }) => id.type === "Identifier" && /^[A-Z]+[a-z]/.test(id.name))
    .flatMap(({ init }) => (init?.type === "ObjectExpression" ? init.properties : []))
    .flatMap((property) =>
      property.type === "Property" && property.value.type === "Identifier"
        ? property.value.name
        : [],
    );
  const passesOn = module.staticExports.some(({ entries }) =>
    entries.some(({ moduleRequest }) => moduleRequest),
  );
  return { file, imports, members, passesOn };
}

/** Whether the other file lies in the same folder, or below it. */
function isBeside(file: string, other: string): boolean {
  // The separator keeps domain/core from taking in domain/coreText.
  return other.startsWith(path.dirname(file) + path.sep);
}
