/** Listing a large project library, from the file to the sorted names, as the projects screen does. */
import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { Project } from "#domain/project/Project.ts";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import { projectIndexPath } from "#host/library/dataFolder.ts";
import { readProjectIndexFile } from "#host/library/projectIndexFile.ts";
import { compared } from "./support/compared.ts";
import { tellRatio } from "./support/tell.ts";

const PROJECTS = 1000;

const root = await mkdtemp(path.join(tmpdir(), "zentarro-"));
const file = projectIndexPath(root);
/**
 * 7919 and 1000 have no common divisor, so the names are all different and out of order: index 1
 * gives Project 919 and index 2 gives Project 838.
 */
const projects = Array.from({ length: PROJECTS }, (_, index) =>
  Project.make(`Project ${(index * 7919) % PROJECTS}`),
);
await writeFile(file, ProjectIndex.json({ projects }));
/**
 * Compares digits as numbers, so that Project 9 comes before Project 10. It is made once, outside
 * the measured time.
 */
const { compare } = new Intl.Collator(undefined, { numeric: true });

const listing = await compared(
  1,
  async () => {
    const index = ProjectIndex.fromFile(await readProjectIndexFile(root));
    return Project.sortedByName(ProjectIndex.visibleProjects(index));
  },
  async () => {
    // The yardstick reads the same file but takes the parsed entries as they are, without checking
    // or converting them.
    const stored = JSON.parse(await readFile(file, "utf8")) as { projects: { name: string }[] };
    return stored.projects.sort((a, b) => compare(a.name, b.name));
  },
);
await rm(root, { recursive: true });

console.log("A library of 1,000 projects, beside its file parsed and sorted:");
// Listing may take half as long again as this bare way.
tellRatio("listed by name", listing, 1.5);
