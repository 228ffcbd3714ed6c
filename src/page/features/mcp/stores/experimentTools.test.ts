import { beforeEach, expect, test } from "vitest";
import { MCPArguments } from "#domain/mcp/MCPArguments.ts";
import type { AppIds } from "#test/stores/AppStoreConnectStandIn.ts";
import { startAppStore } from "#test/stores/startAppStore.ts";
import type { ToolHandler } from "../ToolHandler.ts";
import {
  listAppStoreExperiments,
  prepareAppStoreExperimentTreatment,
  startAppStoreExperiment,
  submitAppStoreExperiment,
} from "./experimentTools.ts";

const { store } = await startAppStore();
let app: AppIds;

beforeEach(() => {
  store.recover();
  app = store.addApp("Trips", ["en-US", "de-DE"]);
  // Emptied last, so that the journal holds only what the test itself sends.
  store.journal.length = 0;
});

async function call(tool: ToolHandler, args: Readonly<Record<string, unknown>> = {}) {
  // The test's own arguments come last and win over the defaults, which is how a case can send
  // confirm as false.
  const sent = new MCPArguments({ app_id: app.appId, confirm: true, ...args });
  return (await tool(sent, "1")).structuredContent as Readonly<Record<string, unknown>>;
}
/**
 * Anything but a GET counts as a change to the store.
 */
const written = () => store.journal.filter(({ method }) => method !== "GET");

/**
 * Puts an experiment into the store without a tool call. By default it is still editable and has
 * one treatment; the attributes given replace the defaults, such as the state or platform.
 */
function addExperiment(attributes: Readonly<Record<string, unknown>> = {}, treatments = ["Dark"]) {
  const experiment = store.resources.add(
    "appStoreVersionExperiments",
    { name: "Colours", platform: "IOS", state: "PREPARE_FOR_SUBMISSION", ...attributes },
    { app: { type: "apps", id: app.appId } },
  );
  for (const name of treatments) {
    const relationships = { appStoreVersionExperimentV2: experiment };
    store.resources.add("appStoreVersionExperimentTreatments", { name }, relationships);
  }
  return experiment.id;
}

const fresh = {
  experiment_name: "Spring",
  platform: "IOS",
  traffic_proportion: 50,
  treatment_name: "Dark",
};

test("a treatment is made ready in every language of the page, and found again by its name", async () => {
  const first = await call(prepareAppStoreExperimentTreatment, fresh);
  expect(first).toMatchObject({
    experiment: {
      name: "Spring",
      editable: true,
      treatments: [{ name: "Dark" }],
      product_page_version_id: app.versionId,
    },
    experiment_created: true,
    treatment_created: true,
    locales: [{ locale: "de-DE" }, { locale: "en-US" }],
  });
  // From here the journal tells only of the second call, which must find everything in place and
  // write nothing.
  store.journal.length = 0;
  expect(first["experiment_treatment_id"]).toBe(first["treatment_id"]);
  const { id } = first["experiment"] as { id: string };
  // The name is in lower case on purpose: \"dark\" has to find the treatment \"Dark\" instead of
  // creating a second one.
  const again = { experiment_id: id, treatment_name: "dark" };
  expect(await call(prepareAppStoreExperimentTreatment, again)).toEqual({
    ...first,
    experiment_created: false,
    treatment_created: false,
  });
  expect(written()).toEqual([]);
});

test("experiments are listed newest first, those of one platform when asked", async () => {
  // Added from oldest to newest, so the list is expected in reverse. The second has three
  // treatments, the most an experiment may hold, and so can't take another.
  const [old, full, mac] = [
    addExperiment(),
    addExperiment({}, ["A", "B", "C"]),
    addExperiment({ platform: "MAC_OS" }),
  ];
  expect(await call(listAppStoreExperiments)).toMatchObject({
    experiments: [{ id: mac }, { id: full, can_add_treatment: false }, { id: old }],
  });
  expect(await call(listAppStoreExperiments, { platform: "MAC_OS" })).toMatchObject({
    experiments: [{ id: mac }],
  });
});

test.each([
  ["reads as before", { state: "READY_FOR_REVIEW" }],
  ["can't be read", undefined],
])(
  "an experiment is with App Review once it is submitted, also when it %s",
  async (_how, stale) => {
    const id = addExperiment();
    const path = `/appStoreVersionExperiments/${id}`;
    store.faultFor = ({ method, url }) => {
      // Only a read of this experiment after the first write is answered falsely. The reads before
      // the submission go through, or the tool couldn't get as far as submitting.
      const isReadAgain = method === "GET" && url.pathname.endsWith(path) && written().length > 0;
      if (!isReadAgain) return undefined;
      const body = { data: { type: "appStoreVersionExperiments", id, attributes: stale } };
      // With a stale state the store answers 200 and the old value; without one it refuses with
      // 403. In both cases the answer must rest on the submission that went through.
      return { kind: "status", status: stale ? 200 : 403, body };
    };
    expect(await call(submitAppStoreExperiment, { experiment_id: id })).toMatchObject({
      id,
      state: "WAITING_FOR_REVIEW",
      editable: false,
    });
  },
);

test("an accepted experiment starts, once", async () => {
  const id = addExperiment({ state: "ACCEPTED" });
  expect(await call(startAppStoreExperiment, { experiment_id: id })).toMatchObject({
    status_text: "Running",
    can_start: false,
  });
  // The first call left the experiment running in the store, so the second is refused because of
  // its state.
  await expect(call(startAppStoreExperiment, { experiment_id: id })).rejects.toThrow(
    "Colours is Running, so it can't start.",
  );
});

// Each row holds the arguments and a part of the expected message. The rows spoil one thing at a
// time in a call that would otherwise pass, or point at an experiment that can't take the
// treatment.
test.each<readonly [Readonly<Record<string, unknown>>, string]>([
  [{ ...fresh, confirm: false }, "this creates experiments"],
  [{ ...fresh, experiment_id: "1" }, "'experiment_name': pass either experiment_id or"],
  [{ treatment_name: "Dark" }, "Missing required argument: experiment_id or experiment_name"],
  [{ ...fresh, traffic_proportion: 30 }, "must be 25, 50, 75 or 100"],
  [{ ...fresh, platform: "TV_OS" }, "has no tvOS version on the App Store"],
  [{ ...fresh, treatment_name: undefined, treatment_id: "1" }, "Treatment 1 is not in this"],
  [{ experiment_id: "full", treatment_name: "D" }, "already has 3 treatments"],
  [{ experiment_id: "full", treatment_name: "A", platform: "IOS" }, "only applies to a new"],
  [{ experiment_id: "none", treatment_name: "A" }, "Experiment none not found in app"],
])("%o is refused before anything is written", async (args, message) => {
  const full = addExperiment({}, ["A", "B", "C"]);
  // The id is known only once the experiment exists, so \"full\" in the table stands in for it.
  // \"none\" is sent as it is and matches no experiment.
  const named = args["experiment_id"] === "full" ? { ...args, experiment_id: full } : args;
  await expect(call(prepareAppStoreExperimentTreatment, named)).rejects.toThrow(message);
  expect(written()).toEqual([]);
});
