import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import path from "node:path";
import { Client, StreamableHTTPClientTransport } from "@modelcontextprotocol/client";
import type { Page } from "playwright";
import { afterEach, beforeEach, expect, test } from "vitest";
import { freePort } from "../freePort.ts";
import { type RunningApplication, startApplication } from "./startApplication.ts";

const headers = { Authorization: "Bearer secret" };

let userFolder: string;
let application: RunningApplication;
let agent: Client;

beforeEach(async () => {
  userFolder = await mkdtemp(path.join(tmpdir(), "zentarro-agents-"));
  await writeFile(path.join(userFolder, "mcp.json"), '{"enabled":true,"token":"secret"}');
  const port = await freePort();
  const environment = { ZENTARRO_MCP_PORT: String(port) };
  application = await startApplication({ userFolder, environment });
  agent = new Client({ name: "test", version: "1" });
  const address = new URL(`http://127.0.0.1:${port}/mcp`);
  await agent.connect(new StreamableHTTPClientTransport(address, { requestInit: { headers } }));
});
afterEach(async () => {
  await agent.close();
  await application.dispose();
  await rm(userFolder, { recursive: true, force: true, maxRetries: 10 });
});

interface Snapshot {
  readonly id: string;
  readonly rows: readonly { readonly id: string }[];
}

test("an agent makes a project, sees it as the window shows it, and fetches its screenshots", async () => {
  const { page } = application;
  const created = await agent.callTool({
    name: "create_project",
    arguments: { name: "Trips", rows: [{ size: "1242x2688", template_count: 3 }] },
  });
  await page.getByRole("heading", { name: "iPhone 17" }).waitFor();
  const { id, rows } = created.structuredContent as Snapshot;

  const preview = await agent.callTool({
    name: "render_preview",
    arguments: { project_id: id, row_id: rows[0]!.id },
  });
  expect(preview.content).toMatchObject([
    { type: "image", mimeType: "image/png" },
    { type: "text", text: "Rendered row 0 (iPhone 17) at 700x505, locale en" },
  ]);
  const [picture] = preview.content;
  const png = picture?.type === "image" ? picture.data : "";
  await expect.poll(() => differenceFromRow(page, png)).toBeLessThan(2);

  const exported = await agent.callTool({
    name: "export_project",
    arguments: { project_id: id },
  });
  const { download_urls: urls } = exported.structuredContent as {
    readonly download_urls: string[];
  };
  expect(urls).toHaveLength(3);
  const answers = await Promise.all(urls.map((url) => fetch(url, { headers })));
  expect(answers.map(({ headers: sent }) => sent.get("content-type"))).toEqual(
    urls.map(() => "image/png"),
  );
  expect((await fetch(urls[0]!)).status).toBe(401);
});

/** How far the picture is from the first row's screenshots in the window: 0 to 255, on average. */
function differenceFromRow(page: Page, png: string): Promise<number> {
  return page.evaluate(async (data) => {
    const picture = new Image();
    picture.src = `data:image/png;base64,${data}`;
    await picture.decode();
    const { width, height } = picture;
    const pixels = (draw: (context: OffscreenCanvasRenderingContext2D) => void) => {
      const context = new OffscreenCanvas(width, height).getContext("2d")!;
      draw(context);
      return context.getImageData(0, 0, width, height).data;
    };
    const seen = pixels((context) => context.drawImage(picture, 0, 0));
    const shown = pixels((context) => {
      const row = document.querySelector("[data-row-id]")!;
      const screenshots = [...row.querySelectorAll("canvas")];
      const step = width / screenshots.length;
      for (const [index, canvas] of screenshots.entries()) {
        context.drawImage(canvas, index * step, 0, step, height);
      }
    });
    return seen.reduce((sum, value, at) => sum + Math.abs(value - shown[at]!), 0) / seen.length;
  }, png);
}
