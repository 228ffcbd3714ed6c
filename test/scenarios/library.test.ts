/*
 * Kills the application and starts a second one on the same user folder, to see what the first
 * left on the disk. One test interrupts a long queue of saves and compares the labels of the
 * stored documents with the order of the saves. The other stores a project with extreme artwork
 * and takes it through the list, the editor and deletion. Pages call the host directly where the
 * interface would be too slow or isn't the subject.
 */
import { expect, onTestFinished, test } from "vitest";
import { DocumentEncoder } from "#domain/document/DocumentEncoder.ts";
import { makeDocument, makeRow, makeShape } from "../documents.ts";
import { nestedUses } from "../drawing/nestedUses.ts";
import { startApplication } from "./startApplication.ts";

const DOCUMENT = DocumentEncoder.projectJson(makeDocument([makeRow({ label: "LABEL" })]));
const PROJECTS = 5;
const SAVES = 200;

test("after a kill in the middle of saves, every project opens with a whole document", async () => {
  const first = await startApplication();
  onTestFinished(first.dispose);
  const created = await first.page.evaluate(
    async ([document, count]) => {
      const names = Array.from({ length: count }, (_, index) => `App ${index}`);
      return await Promise.all(names.map((name) => host.createProject(name, document)));
    },
    [DOCUMENT, PROJECTS] as const,
  );
  const ids = created.map((project) => project.id);
  // The page asks for all saves, and waits for half of them.
  await first.page.evaluate(
    async ([document, projectIds, saves]) => {
      // Saves go round the projects, each with its own number as label: project 0 gets 0, 5, 10
      // and so on up to 195.
      const asked = Array.from({ length: saves }, (_, index) =>
        host.saveProject(
          projectIds[index % projectIds.length]!,
          document.replace("LABEL", String(index)),
        ),
      );
      // This is save 100. Those after it have been asked for too, but nobody waits for them, so
      // the kill can land among them.
      await asked[saves / 2];
    },
    [DOCUMENT, ids, SAVES] as const,
  );
  first.process.kill("SIGKILL");
  await first.ended;

  const second = await startApplication({ userFolder: first.userFolder });
  onTestFinished(second.dispose);
  const opened = await second.page.evaluate(
    (projectIds) => Promise.all(projectIds.map((id) => host.readProject(id))),
    ids,
  );
  // Parsing throws if a file was cut short, so a number here already means a whole document.
  const labels = opened.map((text) => Number(JSON.parse(text).r[0].l));
  // Saves 96 to 100 are one for each of the five projects. Once save 100 is done, no project may
  // show an older label than 96.
  expect(Math.min(...labels)).toBeGreaterThan(SAVES / 2 - PROJECTS);
  // Label 199 would mean that the last save was finished too, and the kill came too late to prove
  // anything.
  expect(Math.max(...labels)).toBeLessThan(SAVES - 1);
});

test("a stored project whose artwork has billions of parts can be opened and deleted", async () => {
  const svgContent = nestedUses(20);
  const { backgroundImageConfig } = makeRow();
  // The artwork is used twice, as background and as shape, so both ways of drawing it are tried.
  const row = makeRow({
    backgroundStyle: "image",
    backgroundImageConfig: { ...backgroundImageConfig, svgContent },
    shapes: [makeShape({ type: "svg", svgContent })],
  });
  const text = DocumentEncoder.projectJson(makeDocument([row]));
  const first = await startApplication();
  onTestFinished(first.dispose);
  // The first application only stores the project and never opens it. The second meets it fresh
  // from the disk.
  await first.page.evaluate((document) => host.createProject("Endless", document), text);
  first.process.kill("SIGKILL");
  await first.ended;

  const { page, dispose } = await startApplication({ userFolder: first.userFolder });
  onTestFinished(dispose);
  // A locator is looked up again at each use, so this one still works after the return from the
  // editor.
  const card = page.getByRole("button", { name: /^Endless/ });
  // Its picture is there, without the artwork.
  await page.locator("main img").waitFor();
  await card.click();
  await page.locator("[data-row-id]").click();
  await page.getByRole("button", { name: "Projects" }).click();
  await card.click({ button: "right" });
  await page.getByRole("menuitem", { name: "Delete" }).click();
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete" }).click();
  await page.getByRole("heading", { name: "No Projects" }).waitFor();
});
