/*
 * Checks which app a project name is matched to, and that no app is chosen when the names are too
 * far apart or hold no letters or digits.
 */
import { expect, test } from "vitest";
import { AppStoreConnectAppMatcher } from "./AppStoreConnectAppMatcher.ts";

/**
 * The id defaults to the name, so a row can name the expected app by its title.
 */
const app = (name: string, id = name) => ({ id, attributes: { name, bundleId: "com.example" } });

// "Photo" just passes: 7 of 12 characters differ, and 1 - 7/12 + 0.2 is about 0.62. "Budget"
// fails: 11 of 17 differ, which gives about 0.55, below 0.6.
test.each([
  ["My App", ["Budget Planner", "MyApp Pro"], "MyApp Pro"],
  ["Photo", ["Photon Editor"], "Photon Editor"],
  ["Budget", ["Budget Planner 2024"], undefined],
  ["Weather", ["Whether"], "Whether"],
  ["crème brûlée", ["Crème-Brûlée!"], "Crème-Brûlée!"],
  ["✨ — !", ["✨", "Sparkles"], undefined],
  ["Notes", ["📝", "Notes"], "Notes"],
])("the project %s among the apps %j is for %s", (project, names, expected) => {
  const closest = AppStoreConnectAppMatcher.closestApp(
    project,
    names.map((name) => app(name)),
  );
  expect(closest?.id).toBe(expected);
});

// Both names normalize to "notes" and score the same; only a higher score replaces the app found
// so far.
test("of two apps with the same name the first is taken", () => {
  const apps = [app("Notes", "first"), app("NOTES", "second")];
  expect(AppStoreConnectAppMatcher.closestApp("notes", apps)?.id).toBe("first");
});
