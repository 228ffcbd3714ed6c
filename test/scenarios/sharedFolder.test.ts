/** The folder of the projects while other programs work in it: sync clients, archives, colleagues. */
import { copyFile, mkdtemp, readdir, readFile, rename, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { afterEach, beforeEach, expect, test } from "vitest";
import { isWine } from "../isWine.ts";
import { dropFile, writeCapture } from "./captures.ts";
import { type RunningApplication, startApplication } from "./startApplication.ts";

const FONTS = path.resolve(import.meta.dirname, "../../resources/templates/shared/fonts");

let application: RunningApplication;
let elsewhere: string;
let projects: string;

beforeEach(async () => {
  elsewhere = await mkdtemp(path.join(tmpdir(), "zentarro-elsewhere-"));
  application = await startApplication();
  projects = path.join(application.userFolder, "data", "projects");
});
afterEach(async () => {
  await application.dispose();
  await rm(elsewhere, { recursive: true });
});

/** The folder of the only project. */
async function projectFolder(): Promise<string> {
  return path.join(projects, (await readdir(projects))[0]!);
}

/** By their names: what its pictures and fonts hold. */
async function resources(): Promise<Readonly<Record<string, Buffer>>> {
  const folder = path.join(await projectFolder(), "resources");
  const names = await readdir(folder);
  const files = names.map(async (name) => [name, await readFile(path.join(folder, name))] as const);
  return Object.fromEntries(await Promise.all(files));
}

async function createWithCapture(): Promise<void> {
  const { page } = application;
  await page.getByRole("button", { name: "New Project" }).first().click();
  await page.getByRole("textbox", { name: "Project name" }).fill("Trips");
  await page.getByRole("button", { name: /^Blank/ }).click();
  await page.getByRole("button", { name: /^Create/ }).click();
  const screenshot = page.locator("[data-row-id]").first().locator("canvas").nth(1);
  await dropFile(page, await writeCapture(page, elsewhere), screenshot);
  const savedText = async () => readFile(path.join(await projectFolder(), "project.json"), "utf8");
  await expect.poll(async () => Object.keys(await resources())).toHaveLength(1);
  await expect.poll(savedText).toContain(Object.keys(await resources())[0]);
}

async function insertText(): Promise<void> {
  const { page } = application;
  await page.locator("[data-row-id]").first().getByRole("heading").click();
  await page.getByRole("button", { name: "Insert" }).click();
  await page.getByRole("menuitem", { name: "Text" }).click();
}

test.for(["deleted", "renamed"])(
  "a project that is %s elsewhere can be kept with its pictures and fonts",
  async (way, { skip }) => {
    skip(isWine, "no file can be dropped");
    const { page } = application;
    await createWithCapture();
    const folder = await projectFolder();
    const [font] = (await readdir(FONTS)).filter((name) => name.endsWith(".ttf"));
    await page.getByRole("button", { name: "Projects" }).click();
    await copyFile(path.join(FONTS, font!), path.join(folder, "resources", font!));
    await page.getByRole("button", { name: /^Trips/ }).click();
    await page.locator("[data-row-id]").first().waitFor();
    const before = await resources();

    if (way === "deleted") await rm(folder, { recursive: true });
    else await rename(folder, path.join(elsewhere, "renamed"));
    await insertText();
    await page.getByRole("button", { name: "Keep as New Project" }).click();
    await page.getByRole("heading", { name: "Trips 2" }).waitFor();
    expect(await projectFolder()).not.toBe(folder);
    expect(await resources()).toEqual(before);
  },
);
