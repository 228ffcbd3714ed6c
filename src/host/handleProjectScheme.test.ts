/*
 * Asks a scripted shell which file each address leads to, where undefined means that none is
 * served. The rows cover project resources, template previews and device models, among them names
 * that point out of their folder.
 */
import path from "node:path";
import { beforeAll, expect, test } from "vitest";
import { ScriptedShell } from "#test/ScriptedShell.ts";
import { deviceModelUrl, projectResourceUrl, templatePreviewUrl } from "#shared/resourceUrls.ts";
import { handleProjectScheme } from "./handleProjectScheme.ts";

/**
 * In upper case, as the project's folder is expected: a row that asks in lower case still reaches
 * it.
 */
const ID = "0A1B2C3D-0000-4000-8000-00000000000F";
const resourcesOf = (id: string): string => `/user/data/projects/${id}/resources`;

let shell: ScriptedShell;
beforeAll(() => {
  shell = new ScriptedShell("/user", { resources: "/app/resources" });
  handleProjectScheme(shell);
});

test.each([
  [projectResourceUrl(ID.toLowerCase(), "ä #1%/2.png"), undefined],
  [projectResourceUrl(ID.toLowerCase(), "ä #1%.png"), `${resourcesOf(ID)}/ä #1%.png`],
  [projectResourceUrl("not-a-uuid", "x.png"), undefined],
  [projectResourceUrl(ID, "../project.json"), undefined],
  [projectResourceUrl(ID, ".hidden"), undefined],
  [`/zt-project/${ID}`, undefined],
  [`/zt-project/${ID}/folder/x.png`, undefined],
  [templatePreviewUrl("first-light"), "/app/resources/templates/first-light/preview.png"],
  [templatePreviewUrl("shared"), undefined],
  [templatePreviewUrl("../../user"), undefined],
  [deviceModelUrl("iPhone 17"), "/app/resources/device-models/iPhone 17.glb"],
  [deviceModelUrl("../templates/x"), undefined],
])("%s serves %s", async (url, file) => {
  // An undefined file stays undefined; `normalize` gives an expected path the separators of the
  // system.
  expect(await shell.fileAt(url)).toBe(file && path.normalize(file));
});
