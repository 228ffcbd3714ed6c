import { writeFile } from "node:fs/promises";
import path from "node:path";
import { expect, test, vi } from "vitest";
import { temporaryFolder } from "#test/temporaryFolder.ts";
import { windows } from "./windows.ts";

// Windows takes no script for a program, and answers itself.
test.skipIf(process.platform === "win32")(
  "the display's languages come first, the user's choice before that of the system",
  async () => {
    const folder = await temporaryFolder();
    const answer = `#!/bin/sh
      printf '\\r\\n%s\\r\\n' "$2"
      case $4 in
        PreferredUILanguages) printf '    %s    REG_MULTI_SZ    de-AT\\\\0fr\\r\\n\\r\\n' "$4" ;;
        MachinePreferredUILanguages) printf '    %s    REG_MULTI_SZ    ja-JP\\r\\n\\r\\n' "$4" ;;
      esac`;
    await writeFile(path.join(folder, "reg.exe"), answer, { mode: 0o755 });
    vi.stubEnv("PATH", `${folder}:${process.env["PATH"]}`);
    const region = new Intl.DateTimeFormat().resolvedOptions().locale;
    expect(await windows.preferredLanguages()).toEqual(["de-AT", "fr", "ja-JP", region]);
    vi.unstubAllEnvs();
  },
);
