/*
 * Drives one running application from two sides at once: as an agent that calls tools or fetches
 * files over HTTP, and as a user at the page. A fresh application starts before each test, and the
 * helpers reach it through a shared variable. Most calls go through a wrapper that gives the
 * answer's value, or an error as plain text, so tests match a refusal as a string. Previews use
 * the client itself, because they need the raw content with its image. What a call did is then
 * checked from the other side: on the page, in a later call or in the saved file.
 */
import { readFile } from "node:fs/promises";
import path from "node:path";
import type { CallToolResult } from "@modelcontextprotocol/client";
import { beforeEach, expect, test } from "vitest";
import { differenceFromRow } from "./differenceFromRow.ts";
import { agentHeaders, type RunningAgent } from "./connectAgent.ts";
import { startWithAgent } from "./startWithAgent.ts";

let agent: RunningAgent;

beforeEach(async () => {
  agent = await startWithAgent();
});

interface Snapshot {
  readonly id: string;
  readonly rows: readonly {
    readonly id: string;
    readonly shapes: readonly { readonly id: string; readonly text_overflow_locales?: string[] }[];
  }[];
}

/**
 * Looks the agent up at each call. Taking its method here once would fail, since no agent exists
 * yet when the module loads.
 */
const call: RunningAgent["call"] = (name, args) => agent.call(name, args);

/**
 * The cast isn't checked at run time: a refused call gives a string here, and the test fails only
 * when it reads the rows.
 */
const createProject = () =>
  call("create_project", { name: "Trips", rows: [{ size: "1242x2688" }] }) as Promise<Snapshot>;

async function preview(args: Readonly<Record<string, unknown>>): Promise<string> {
  return pictureIn(
    (await agent.client.callTool({ name: "render_preview", arguments: args })).content,
  );
}

/**
 * Gives an empty string where the first item is no image, as with an error told in text.
 */
function pictureIn([first]: CallToolResult["content"]): string {
  return first?.type === "image" ? first.data : "";
}

test("an agent makes a project, sees it as the window shows it, and fetches its screenshots", async () => {
  const { page } = agent.application;
  const { id, rows } = await createProject();
  await page.getByRole("heading", { name: "iPhone 17" }).waitFor();

  const { content } = await agent.client.callTool({
    name: "render_preview",
    arguments: { project_id: id, row_id: rows[0]!.id },
  });
  // The size fits a row of three screenshots: 3 x 1242 = 3726 by 2688, brought down to a width of
  // 700, gives a height of 505.
  expect(content).toMatchObject([
    { type: "image", mimeType: "image/png" },
    { type: "text", text: "Rendered row 0 (iPhone 17) at 700x505, locale en" },
  ]);
  const png = pictureIn(content);
  // The window draws in its own time, so the comparison is repeated until the two come close. It
  // allows a small difference instead of asking for equal bytes.
  await expect.poll(() => differenceFromRow(page, [png])).toBeLessThan(2);

  const { download_urls: urls } = (await call("export_project", { project_id: id })) as {
    readonly download_urls: string[];
  };
  expect(urls).toHaveLength(3);
  const answers = await Promise.all(urls.map((url) => fetch(url, { headers: agentHeaders })));
  expect(answers.map(({ headers: sent }) => sent.get("content-type"))).toEqual(
    urls.map(() => "image/png"),
  );
  // The same address without the agent's headers is refused: knowing the link isn't enough to get
  // a picture.
  expect((await fetch(urls[0]!)).status).toBe(401);
});

test("a batch lands as one step, or not at all", async () => {
  const { page } = agent.application;
  await createProject();
  const rows = page.locator("[data-row-id]");
  // "$0" stands for what the operation at index 0 made, so the star lands in the row that was
  // added just before it.
  const operations = [
    { tool: "add_row" },
    { tool: "add_shape", arguments: { row_id: "$0", type: "star" } },
  ];
  // Comes third, after two operations that are valid by themselves, so a batch that simply ran
  // until its first error would leave a second row behind.
  const broken = { tool: "update_shape", arguments: { shape_id: "$9" } };
  expect(await call("batch", { operations: [...operations, broken] })).toBe(
    "Error: Invalid argument 'operations[2].arguments.shape_id': $9 refers to an operation that has not run yet",
  );
  await expect.poll(() => rows.count()).toBe(1);

  await call("batch", { operations });
  await expect.poll(() => rows.count()).toBe(2);
  // A single undo has to take back the row together with its star. If each operation were its own
  // step, this would remove the star only and the count would stay at 2.
  await page.keyboard.press("Control+z");
  await expect.poll(() => rows.count()).toBe(1);
});

test("an agent brings a capture and a headline, each with a German version", async () => {
  const { id, rows } = await createProject();
  const { id: row_id, shapes } = rows[0]!;
  const seen = { project_id: id, row_id, template_index: 0 };
  // Serves twice: as the picture to upload for German, and as the state before any change, to
  // compare with at the end.
  const empty = await preview(seen);
  const upload = await fetch(`http://127.0.0.1:${agent.port}/files/capture.png`, {
    method: "POST",
    headers: agentHeaders,
    body: Buffer.from(empty, "base64"),
  });
  const { path: image_path } = (await upload.json()) as { readonly path: string };

  // The German text has 46 characters against 15 in English, so a size that suits the first may
  // not suit the second. That gives shrink_to_fit something to do.
  const text_runs = [{ text: "Plan every " }, { text: "step", color: "#FFCC00" }];
  const german = [{ text: "Plane wirklich jeden einzelnen deiner " }, { text: "Schritte" }];
  // The order matters: "de" must exist before an image or a text is set for it, and "$2" is the
  // text shape, the operation at index 2. The capture replaces the image for German only.
  const operations = [
    { tool: "add_locale", arguments: { code: "de" } },
    { tool: "replace_image", arguments: { shape_id: shapes[0]!.id, image_path, locale: "de" } },
    { tool: "add_shape", arguments: { row_id, type: "text", shrink_to_fit: true, text_runs } },
    {
      tool: "set_translation",
      arguments: { shape_id: "$2", locale_code: "de", text_runs: german },
    },
  ];
  // One result for each operation, in the same order. An empty object here accepts whatever fields
  // the result has.
  expect(await call("batch", { operations })).toMatchObject({
    results: [{}, { locale: "de" }, {}, { auto_fit: { still_overflows: false } }],
  });
  const project = (await call("get_project", { project_id: id })) as Snapshot;
  expect(project.rows[0]!.shapes.flatMap((shape) => shape.text_overflow_locales ?? [])).toEqual([]);
  const pictures = [empty, await preview(seen), await preview({ ...seen, locale: "de" })];
  // All three differ: the empty project, the English one with its headline, and the German one
  // with the capture as well.
  expect(new Set(pictures).size).toBe(3);
});

test("a user types on while an agent works on his text and wants to open another project", async () => {
  const { page } = agent.application;
  const { id, rows } = await createProject();
  const cover = { x: 0, y: 0, width: 1242, height: 2688 };
  // The text covers the whole first screenshot, so a double click in the middle of the canvas is
  // sure to open it.
  const added = await call("add_shape", {
    row_id: rows[0]!.id,
    type: "text",
    text: "Old",
    ...cover,
  });
  const { id: shape_id } = added as Snapshot;
  const field = page.getByRole("textbox", { name: "Text", exact: true });
  await page.locator("canvas").first().dblclick();
  await field.waitFor();

  // Not awaited, so that the calls below arrive during the typing: 35 characters at 60 ms each
  // take about two seconds.
  const sentence = page.keyboard.type("Every trip of the year in one place", { delay: 60 });
  await call("update_shape", { shape_id, font_size: 200 });
  // Both would disturb the open text, so they are left pending. The check after the sentence shows
  // that neither has touched the field by then; afterwards the agent's text replaces the user's
  // and the field closes.
  const renamed = call("update_shape", { shape_id, text: "All trips" });
  const another = call("create_project", { name: "Notes" });
  await sentence;
  expect(await field.textContent()).toBe("Every trip of the year in one place");
  expect(await Promise.all([renamed, another])).toMatchObject([{ text: "All trips" }, {}]);
  await expect.poll(() => field.count()).toBe(0);
  expect(await call("get_project", { project_id: id })).toMatchObject({
    rows: [{ shapes: expect.arrayContaining([expect.objectContaining({ text: "All trips" })]) }],
  });

  // A dialog of the whole window stays open, and goes on getting the keys.
  const name = page.getByRole("textbox", { name: "Project name" });
  await page.keyboard.press("Control+n");
  // Waits until the dialog has the focus by itself. The later keys go to whatever is focused, so
  // the full name proves that the switch of projects left the focus alone.
  await name.and(page.locator(":focus")).fill("Summer");
  await call("switch_project", { project_id: id });
  await page.keyboard.type(" trips");
  expect(await name.inputValue()).toBe("Summer trips");
});

test("an edit that no file can hold is refused with a way out, and saving goes on", async () => {
  const { id, rows } = await createProject();
  const { id: row_id, shapes } = rows[0]!;
  const shape_id = shapes[0]!.id;
  const vectors = await fetch(`http://127.0.0.1:${agent.port}/files/logo.svg`, {
    method: "POST",
    headers: agentHeaders,
    body: '<svg xmlns="http://www.w3.org/2000/svg"/>',
  });
  const { path: image_path } = (await vectors.json()) as { readonly path: string };
  // 1e308 is still a finite number. If the first edit went through, the copy would lie at 2e308,
  // which overflows to Infinity, and JSON can't hold that.
  const far = [
    { tool: "update_shape", arguments: { shape_id, x: 1e308 } },
    { tool: "duplicate_shape", arguments: { shape_id, offset_x: 1e308 } },
  ];
  expect(await call("batch", { operations: far })).toContain("can't be drawn or saved");
  expect(await call("add_locale", { code: "a".repeat(300) })).toContain("expected a locale code");
  // The upload of the SVG itself is accepted; it is refused only when a shape should show it.
  expect(await call("replace_image", { shape_id, image_path })).toMatch(/save it as a PNG$/);

  // A valid edit after the refusals must still reach the disk. The file is polled, as it may be
  // written after the call has its answer.
  await call("update_row", { row_id, label: "Saved" });
  const file = path.join(agent.application.userFolder, "data/projects", id, "project.json");
  await expect.poll(() => readFile(file, "utf8")).toContain('"Saved"');
});

test("a call that waited for a page that crashed doesn't reach the next one", async () => {
  const { page } = agent.application;
  const session = await page.context().newCDPSession(page);
  await page.evaluate(() => {
    // Whoever asks for the line's secret closes the line, and a busy page doesn't open it again.
    const frame = document.createElement("iframe");
    document.body.append(frame);
    (
      frame.contentWindow as unknown as { askForBridgeSecret(text: string): void }
    ).askForBridgeSecret("");
    // The timer lets the evaluation return before the loop blocks the page for good. A loop
    // started directly would keep this test waiting too.
    setTimeout(() => {
      for (;;);
    });
  });
  const lost = call("create_project", { name: "Lost" });
  // The host has taken the call by the time that it answers this.
  await agent.client.listTools();
  // Not awaited, and its error is dropped, since a page that crashes may never confirm the
  // command.
  session.send("Page.crash").catch(() => undefined);
  expect(await lost).toContain("reloaded or closed during the call");

  session.send("Page.reload").catch(() => undefined);
  // Calls fail until the page is back, and an error text doesn't match, so the creation is tried
  // again until it succeeds once.
  await expect.poll(createProject).toMatchObject({ name: "Trips" });
  // The list must match in length too, so a "Lost" project that was delivered late would fail
  // here.
  expect(await call("list_projects")).toMatchObject({ projects: [{ name: "Trips" }] });
});
