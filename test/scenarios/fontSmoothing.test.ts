import { writeFile } from "node:fs/promises";
import path from "node:path";
import { expect, test, vi } from "vitest";
import { temporaryFolder } from "../temporaryFolder.ts";
import { startWithAgent } from "./startWithAgent.ts";

const UNSMOOTH = `<?xml version="1.0"?>
<!DOCTYPE fontconfig SYSTEM "fonts.dtd">
<fontconfig>
  <include>/etc/fonts/fonts.conf</include>
  <match target="pattern">
    <edit name="antialias" mode="assign" binding="strong"><bool>false</bool></edit>
  </match>
</fontconfig>`;

test("letters have soft edges also where the system's font smoothing is off", async ({ skip }) => {
  skip(process.platform !== "linux", "smoothing can't be switched off for one program");
  const settings = path.join(await temporaryFolder(), "fonts.conf");
  await writeFile(settings, UNSMOOTH);
  vi.stubEnv("FONTCONFIG_FILE", settings);
  const { call, client, application } = await startWithAgent();
  const { id, rows } = (await call("create_project", {
    name: "Trips",
    rows: [{ size: "300x600", template_count: 1 }],
  })) as { readonly id: string; readonly rows: readonly { readonly id: string }[] };
  const row_id = rows[0]!.id;
  await call("update_row", { row_id, show_device: false });
  await call("add_shape", { row_id, type: "text", text: "OS", font_size: 90 });
  const { content } = await client.callTool({
    name: "render_preview",
    arguments: { project_id: id, row_id },
  });
  const [picture] = content;
  const png = picture?.type === "image" ? picture.data : "";
  const colors = await application.page.evaluate(async (data) => {
    const image = new Image();
    image.src = `data:image/png;base64,${data}`;
    await image.decode();
    const context = new OffscreenCanvas(image.width, image.height).getContext("2d")!;
    context.drawImage(image, 0, 0);
    const { buffer } = context.getImageData(0, 0, image.width, image.height).data;
    return new Set(new Uint32Array(buffer)).size;
  }, png);
  // With hard edges there would be that of the letters and that of the background.
  expect(colors).toBeGreaterThan(2);
});
