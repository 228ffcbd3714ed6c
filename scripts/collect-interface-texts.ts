/**
 * Compares the interface's English texts with the catalogs of its languages and prints what a
 * catalog lacks or no longer needs: `npx tsx scripts/collect-interface-texts.ts [--prune]`. With
 * `--prune` it takes the unused texts out of the catalogs.
 */
import { readdirSync, readFileSync, writeFileSync } from "node:fs";
import { CATALOGS, interfaceTexts } from "./interfaceTexts.ts";

const texts = interfaceTexts();
const files = readdirSync(CATALOGS);
/** Each finding with the languages that it is true of. */
const findings = new Map<string, string[]>();
const report = (finding: string, file: string): void => {
  findings.set(finding, [...(findings.get(finding) ?? []), file.replace(".json", "")]);
};

for (const file of files) {
  const path = `${CATALOGS}/${file}`;
  const catalog = JSON.parse(readFileSync(path, "utf8")) as Record<string, string>;
  const unused = Object.keys(catalog).filter((text) => !texts.has(text));
  for (const text of unused) report(`unused:  ${text}`, file);
  for (const text of texts) if (!Object.hasOwn(catalog, text)) report(`missing: ${text}`, file);
  if (unused.length === 0 || !process.argv.includes("--prune")) continue;
  const used = Object.entries(catalog).filter(([text]) => texts.has(text));
  writeFileSync(path, `${JSON.stringify(Object.fromEntries(used), null, 2)}\n`);
}

for (const [finding, codes] of findings) {
  console.log(codes.length === files.length ? finding : `${finding} (${codes.join(", ")})`);
}
console.log(`${texts.size} texts, ${files.length} catalogs`);
