import { expect, test } from "vitest";
import type { ASCFlowMode } from "#domain/appStoreConnect/uploadPlan/ASCFlowMode.ts";
import { makeSizedRow, makeVersion } from "#test/appStoreConnect.ts";
import { orderedVersions, proposedAppId, proposedVersions } from "./firstChoices.ts";

const SOLD = { appStoreState: "READY_FOR_SALE" };

test.each<[savedId: string | undefined, project: string, mode: ASCFlowMode, expected: string]>([
  ["sold", "Notes", "screenshots", "sold"],
  ["gone", "no-tes!", "screenshots", "open"],
  [undefined, "Trips", "screenshots", ""],
  [undefined, "Notes Pro", "screenshots", "open"],
])("an app saved as %s, project %s: %s go to %j", (savedId, project, mode, expected) => {
  const app = (id: string, name: string, attributes = {}) => ({
    app: { id, attributes: { name, bundleId: id } },
    versions: [makeVersion(attributes)],
  });
  const apps = [app("sold", "Notes Pro", SOLD), app("open", "Notes")];
  expect(proposedAppId(apps, savedId, project, mode)).toBe(expected);
});

test("versions that can be changed come first, then by platform the newest", () => {
  const versions = [
    makeVersion({ versionString: "9.0", ...SOLD }, "sold"),
    makeVersion({ versionString: "1.0", platform: "MAC_OS" }, "mac"),
    makeVersion({ versionString: "4.9" }, "4.9"),
    makeVersion({ versionString: "4.10" }, "4.10"),
  ];
  const ids = orderedVersions(versions, "screenshots").map(({ id }) => id);
  expect(ids).toEqual(["4.10", "4.9", "mac", "sold"]);
});

test.each<[sizes: readonly [number, number][], mode: ASCFlowMode, expected: readonly string[]]>([
  [[[1290, 2796]], "screenshots", ["phone"]],
  [
    [
      [1290, 2796],
      [2880, 1800],
    ],
    "screenshots",
    ["phone", "mac"],
  ],
  [[[100, 100]], "screenshots", ["phone"]],
  [[[100, 100]], "metadata", ["phone", "mac", "review"]],
])("rows of %j for %s choose %j", (sizes, mode, expected) => {
  const versions = [
    makeVersion({}, "phone"),
    makeVersion({ platform: "MAC_OS" }, "mac"),
    makeVersion({ appStoreState: "IN_REVIEW" }, "review"),
    makeVersion(SOLD, "sold"),
  ];
  const rows = sizes.map(([width, height]) => makeSizedRow(`${width}`, width, height));
  expect([...proposedVersions(versions, rows, mode)]).toEqual(expected);
});
