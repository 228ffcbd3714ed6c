import { existsSync, readdirSync, readFileSync } from "node:fs";
import path from "node:path";
import type { Plugin } from "vite";

interface LockedPackage {
  readonly version?: string;
  readonly license?: string;
  /** Needed only to build and test. */
  readonly dev?: boolean;
}

const root = path.resolve(import.meta.dirname, "..");

/** Puts the licences of all packages that ship beside the page, wherever their code or files end up. */
export function licences(): Plugin {
  return {
    name: "licences",
    applyToEnvironment: ({ name }) => name === "client",
    generateBundle() {
      this.emitFile({ type: "asset", fileName: "licences.md", source: licenceTexts() });
    },
  };
}

function licenceTexts(): string {
  const lock = JSON.parse(readFileSync(path.join(root, "package-lock.json"), "utf8")) as {
    readonly packages: Readonly<Record<string, LockedPackage>>;
  };
  const shipped = Object.entries(lock.packages).filter(
    // The application itself has no folder, and what only other systems need isn't there.
    ([folder, { dev }]) => folder !== "" && !dev && existsSync(path.join(root, folder)),
  );
  const texts = shipped.map(([folder, { version, license }]) => {
    const name = folder.replace(/^.*node_modules\//, "");
    return `## ${name} - ${version} (${license})\n\n${licenceText(path.join(root, folder))}`;
  });
  return ["# Licences of the packages in this application", ...texts].join("\n\n");
}

/** Empty where a package names its licence and no more. */
function licenceText(folder: string): string {
  const file = readdirSync(folder).find((name) => /^(licen[cs]e|copying)/i.test(name));
  return file ? readFileSync(path.join(folder, file), "utf8").trim() : "";
}
