/** Listing a large project library, from the file to the sorted names, as the projects screen does. */
import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { Project } from "#domain/project/Project.ts";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import { projectIndexPath } from "#host/library/dataFolder.ts";
import { readProjectIndexFile } from "#host/library/projectIndexFile.ts";
import { timed } from "./support/times.ts";

const PROJECTS = 1000;

const root = await mkdtemp(path.join(tmpdir(), "zentarro-"));
const projects = Array.from({ length: PROJECTS }, (_, index) =>
  Project.make(`Project ${(index * 7919) % PROJECTS}`),
);
await writeFile(projectIndexPath(root), ProjectIndex.json({ projects }));

// The first listing counts: the screen opens once.
const listing = await timed(async () => {
  const index = ProjectIndex.fromFile(await readProjectIndexFile(root));
  return Project.sortedByName(ProjectIndex.visibleProjects(index));
});
const reading = await timed(async () => JSON.parse(await readFile(projectIndexPath(root), "utf8")));
await rm(root, { recursive: true });

console.log(`A library of ${PROJECTS} projects:`);
console.log(`  read and parse alone  ${reading.toFixed(1)} ms`);
console.log(`  listed and sorted     ${listing.toFixed(1)} ms (below 100)`);
process.exitCode = listing < 100 ? 0 : 1;
