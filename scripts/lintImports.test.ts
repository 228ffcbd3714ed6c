/*
 * Runs the real linter with the rule house/arrows on a small project in a temporary folder, which
 * has its own pictures of the architecture. Files with permitted and with forbidden imports are
 * written side by side, and the files that the linter reports must be exactly the forbidden ones.
 */
import { spawnSync } from "node:child_process";
import { cp, mkdir, writeFile } from "node:fs/promises";
import path from "node:path";
import { expect, test } from "vitest";
import { temporaryFolder } from "#test/temporaryFolder.ts";

/**
 * The rule goes by the order of the pictures: floors first, features second. The ampersand draws
 * two arrows from editor, and help has none.
 */
const PICTURES = `
\`\`\`mermaid
flowchart LR
  app --> features --> lib --> domain
  host --> domain
\`\`\`

\`\`\`mermaid
flowchart LR
  mcp --> editor --> tour & uploads
  help
\`\`\`
`;

/**
 * App skips a floor, which is allowed as floors reach all that lies below them; packages such as
 * react aren't checked.
 */
const FINE = {
  "src/page/app/App.ts": 'import "../lib/a.ts"; import "#domain/a.ts"; import "react";',
  "src/page/features/mcp/tools.ts": 'import "../editor/a.ts"; import "./stores/a.ts";',
  "src/page/features/editor/rows/Row.ts": 'import "#page/features/uploads/a.ts"; import "../a.ts";',
};
/**
 * Arrows between features don't add up: mcp may not use tour although editor, which it uses, may.
 * The file over.ts fails for its path alone, as host may use domain.
 */
const REFUSED = {
  "src/domain/upwards.ts": 'export * from "../host/a.ts";',
  "src/host/across.ts": 'export { a } from "#page/lib/a.ts";',
  "src/host/climbs/over.ts": 'import "../../domain/a.ts";',
  "src/page/features/help/notDrawn.ts":
    'import type { A } from "../uploads/a.ts"; export type B = A;',
  "src/page/features/mcp/onlyNear.ts": 'export const a = () => import("../tour/a.ts");',
  "src/page/features/tour/back.ts": 'export type B = import("../editor/a.ts").A;',
  "src/page/lib/fromTests.ts": 'import "#test/a.ts";',
};

test("the linter refuses the imports that the pictures don't draw, of types and of later loads too", async () => {
  const folder = await temporaryFolder();
  const files = {
    "docs/architecture.md": PICTURES,
    "package.json": '{ "type": "module" }',
    ".oxlintrc.json":
      '{ "jsPlugins": ["./scripts/lintImports.js"], "rules": { "house/arrows": "error" } }',
    ...FINE,
    ...REFUSED,
  };
  for (const [name, text] of Object.entries(files)) {
    await mkdir(path.dirname(path.join(folder, name)), { recursive: true });
    await writeFile(path.join(folder, name), text);
  }
  // The rule finds the document from its own place, so only a copy in this folder reads PICTURES.
  await cp("scripts/lintImports.js", path.join(folder, "scripts/lintImports.js"));

  // Made absolute here because the linter runs in the other folder.
  const linter = path.resolve("node_modules/oxlint/bin/oxlint");
  const { stdout } = spawnSync(process.execPath, [linter, "--quiet", "--format=json", "src"], {
    cwd: folder,
    encoding: "utf8",
  });
  const { diagnostics } = JSON.parse(stdout) as { diagnostics: { filename: string }[] };
  const refused = diagnostics.map(({ filename }) => filename.replaceAll("\\", "/"));
  // Repetitions count, so each refused file must be reported exactly once.
  expect(refused.toSorted()).toEqual(Object.keys(REFUSED).toSorted());
});
