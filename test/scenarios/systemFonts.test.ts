/*
 * Draws texts in an application whose system fonts are set up differently, and judges the rendered
 * pictures. `drawTexts` writes a fontconfig file, starts the application under it, and gives each
 * text a column of its own. For each text it returns the picture, its number of colours and
 * whether the agent was told of missing letters. The tests run on Linux only.
 */
import { writeFile } from "node:fs/promises";
import path from "node:path";
import { beforeEach, expect, test, vi } from "vitest";
import { temporaryFolder } from "../temporaryFolder.ts";
import { startWithAgent } from "./startWithAgent.ts";

beforeEach(({ skip }) => {
  skip(process.platform !== "linux", "one program can't have fonts of its own");
});

/** The system's fonts but for those that have this letter. */
const without = (codePoint: string): string =>
  `<selectfont><rejectfont><pattern><patelt name="charset">
    <charset><int>${codePoint}</int></charset>
  </patelt></pattern></rejectfont></selectfont>`;

/** Adds texts with the system's fonts set up like this; what the agent hears, and the colours it sees. */
async function drawTexts(fontSettings: string, ...texts: readonly string[]) {
  const settings = path.join(await temporaryFolder(), "fonts.conf");
  const head = '<?xml version="1.0"?><!DOCTYPE fontconfig SYSTEM "fonts.dtd">';
  // The system's own settings come first, so that the given ones only add to them.
  const all = "<include>/etc/fonts/fonts.conf</include>";
  await writeFile(settings, `${head}<fontconfig>${all}${fontSettings}</fontconfig>`);
  // Must be set before the application starts, as a program gets its environment at its start.
  vi.stubEnv("FONTCONFIG_FILE", settings);
  const { call, client, application } = await startWithAgent();
  const { id, rows } = (await call("create_project", {
    name: "Trips",
    rows: [{ size: "300x600", template_count: texts.length }],
  })) as { readonly id: string; readonly rows: readonly { readonly id: string }[] };
  const row_id = rows[0]!.id;
  // Without the device, a picture consists of the background and the text, which makes its colours
  // countable.
  await call("update_row", { row_id, show_device: false });
  const drawn = [];
  for (const [template_index, text] of texts.entries()) {
    const shape = { type: "text", text, font_size: 90, template_index };
    // An error would come as a text, on which the `in` below throws, so a failed call can't pass
    // for a letter that isn't lacking.
    const answer = (await call("add_shape", { row_id, ...shape })) as object;
    const { content } = await client.callTool({
      name: "render_preview",
      arguments: { project_id: id, row_id, template_index },
    });
    const [picture] = content;
    const png = picture?.type === "image" ? picture.data : "";
    const colors = await application.page.evaluate(async (data) => {
      const image = new Image();
      image.src = `data:image/png;base64,${data}`;
      await image.decode();
      const context = new OffscreenCanvas(image.width, image.height).getContext("2d")!;
      context.drawImage(image, 0, 0);
      // Reads the four bytes of a pixel as one number, so the size of the set is the number of
      // different colours.
      const { buffer } = context.getImageData(0, 0, image.width, image.height).data;
      return new Set(new Uint32Array(buffer)).size;
    }, png);
    drawn.push({ png, colors, isLacking: "missing_letters_locales" in answer });
  }
  return drawn;
}

test("letters have soft edges also where the system's font smoothing is off", async () => {
  const [letters] = await drawTexts(
    `<match target="pattern">
      <edit name="antialias" mode="assign" binding="strong"><bool>false</bool></edit>
    </match>`,
    "OS",
  );
  // With hard edges there would be that of the letters and that of the background.
  expect(letters!.colors).toBeGreaterThan(2);
});

test("without fonts for them, digits as keys keep their digits, and a wide blank is blank", async () => {
  // U+1F51F is the key with a ten, and stands for the fonts that draw such keys. Rejecting fonts
  // by the digits themselves would leave hardly any.
  const fonts = without("0x1F51F") + without("0x3000");
  const [one, two, blank] = await drawTexts(fonts, "1️⃣", "2️⃣", "\u3000");
  // If both were drawn as the same box for a missing letter, the pictures would be equal.
  expect(one!.png).not.toBe(two!.png);
  expect([one, two, blank].map((drawn) => drawn!.isLacking)).toEqual([true, true, false]);
  // One colour is the background alone: the blank leaves no box, and isn't reported as lacking
  // either.
  expect(blank!.colors).toBe(1);
});
