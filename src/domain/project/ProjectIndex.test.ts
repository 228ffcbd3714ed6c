/*
 * Checks the project index as a chain of pure steps: stored JSON is read, edited and written to
 * text again. The edits must keep keys and entries that this program doesn't understand, and must
 * leave an index alone when no live project matches. The name tests cover how a free name is
 * found, cut and sorted.
 */
import { describe, expect, test } from "vitest";
import type { JsonValue } from "../core/json.ts";
import { Project } from "./Project.ts";
import { ProjectIndex } from "./ProjectIndex.ts";

const ID = "0F4D4C4E-0000-4000-8000-00000000000A";

/**
 * Each project gets an id of its own from `Project.make`, so only the names matter to the tests
 * that use this.
 */
function indexOf(...names: readonly string[]): ProjectIndex {
  return { projects: names.map((name) => Project.make(name)) };
}

test("what other writers stored survives every edit, at its sorted place", () => {
  const stored: JsonValue = {
    zoom: { b: 1, a: [true] },
    activeProjectId: ID.toLowerCase(),
    projects: [
      { name: "App", modifiedAt: 1.5, id: ID.toLowerCase(), folder: "x", deletedAt: null },
      { name: "Gone", modifiedAt: 2, id: ID, isDeleted: true },
    ],
  };
  const index = ProjectIndex.fromFile(stored);
  // Both entries match the id, since case is ignored, but "Gone" is a tombstone. Only "App" can be
  // found.
  expect(ProjectIndex.liveProject(index, ID)?.name).toBe("App");
  // Keys are written in sorted order, so these three sit together between "folder" and
  // "modifiedAt" in the expected text.
  const app = `"id":"${ID.toLowerCase()}","isDeleted":false,"isStarred":false`;
  const gone = `{"id":"${ID}","isDeleted":true,"isStarred":false,"modifiedAt":2,"name":"Gone"}`;
  expect(ProjectIndex.json(ProjectIndex.stampingModified(index, ID, 7))).toBe(
    `{"activeProjectId":"${ID.toLowerCase()}","projects":[{"folder":"x",${app},"modifiedAt":7,` +
      `"name":"App"},${gone}],"zoom":{"a":[true],"b":1}}`,
  );
  // Deleting the active project also drops `activeProjectId`. `replace` changes the first "false"
  // only, which is the one of `isDeleted`; `isStarred` stays false.
  expect(ProjectIndex.json(ProjectIndex.markingDeleted(index, ID, 9))).toBe(
    `{"projects":[{"deletedAt":9,"folder":"x",${app.replace("false", "true")},"modifiedAt":9,` +
      `"name":"App"},${gone}],"zoom":{"a":[true],"b":1}}`,
  );
});

test("an edit of a project that isn't there gives the very same index", () => {
  const index = ProjectIndex.markingDeleted({ projects: [Project.make("A", ID)] }, ID);
  // `toBe` compares identity: the project is already a tombstone, so stamping must return the same
  // object, not an equal copy.
  expect(ProjectIndex.stampingModified(index, ID, 1)).toBe(index);
});

test("an index without a list of projects is refused", () => {
  expect(() => ProjectIndex.fromFile({})).toThrow("ProjectIndex.projects: expected array");
});

test("damaged entries cost the others nothing, and are written back as they were", () => {
  // One entry has a number for its name, the other is no object at all. They take places 1 and 2
  // of the stored list.
  const damaged = [{ id: ID, name: 5, modifiedAt: 1 }, "?"];
  const [first, last] = ["A", "B"].map((name) => Project.encode(Project.make(name)));
  const index = ProjectIndex.fromFile({ projects: [first!, ...damaged, last!] });
  expect(index.projects.map(({ name }) => name)).toEqual(["A", "B"]);
  const edited = ProjectIndex.adding(index, Project.make("C", ID));
  const { projects } = JSON.parse(ProjectIndex.json(edited)) as { projects: unknown[] };
  // Writing starts from A, B, C and inserts the damaged entries at 1 and 2 in rising order, which
  // puts both between A and B again.
  expect(projects).toMatchObject([first, ...damaged, last, { name: "C" }]);
});

describe("a name", () => {
  const long = "n".repeat(100);
  test.each([
    [["Project", "Project 2"], "Project", "Project 3"],
    [["project"], "Project", "Project"],
    [[long], long, `${"n".repeat(98)} 2`],
    [[], "😀".repeat(150), "😀".repeat(100)],
  ])("among %j, %j becomes %j", (taken, base, expected) => {
    // Names are compared with case, so "project" leaves "Project" free. A taken name of 100
    // characters is cut to 98 to make room for " 2".
    expect(ProjectIndex.uniqueName(indexOf(...taken), base)).toBe(expected);
  });

  test("is free again once its project is deleted, and free for its own project", () => {
    const index: ProjectIndex = { projects: [Project.make("App", ID)] };
    // The project's own id is excluded, in either case, so keeping its name adds no number.
    expect(ProjectIndex.uniqueName(index, "App", ID.toLowerCase())).toBe("App");
    expect(ProjectIndex.uniqueName(ProjectIndex.markingDeleted(index, ID), "App")).toBe("App");
  });

  test("is trimmed, cut between characters, and sorted by the numbers in it", () => {
    expect(Project.sanitizedName(`\u3000 ${"😀".repeat(150)}\n`)).toBe("😀".repeat(100));
    const { projects } = indexOf("App 10", "apple", "App 2", "Apple");
    const names = Project.sortedByName(projects).map((project) => project.name);
    expect(names).toEqual(["App 2", "App 10", "apple", "Apple"]);
  });
});
