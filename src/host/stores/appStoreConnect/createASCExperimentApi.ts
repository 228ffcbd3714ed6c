/*
 * Creates, reads and starts product-page experiments with their treatments and localizations, and
 * sends an experiment to review. Lists go through `listed`, which follows the store's links from
 * page to page but only within `baseUrl`. Review goes by way of a submission: it is found or
 * created, gets the experiment as an item, and is then submitted. Starting and submitting can
 * succeed although the answer is lost, so both read the state again before they report a failure.
 */
import { ASCExperiment } from "#domain/appStoreConnect/experiments/ASCExperiment.ts";
import {
  ASCExperimentTreatment,
  ASCTreatmentLocalization,
} from "#domain/appStoreConnect/experiments/ASCExperimentTreatment.ts";
import { ASCPlatform } from "#domain/appStoreConnect/ASCPlatform.ts";
import {
  ASCResourceReference,
  type Decode,
  decodeSingle,
} from "#domain/appStoreConnect/records/responses.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";
import { WordedError } from "#domain/core/WordedError.ts";
import { wording } from "#domain/core/Wording.ts";
import { storePathSegment } from "#domain/store/storePathSegment.ts";
import { createBody, type JsonApi, relationship, updateBody } from "./jsonApi.ts";

const EXPERIMENTS = "appStoreVersionExperiments";
const TREATMENTS = "appStoreVersionExperimentTreatments";
const LOCALIZATIONS = "appStoreVersionExperimentTreatmentLocalizations";

/** Product-page experiments, and their way to review. */
export function createASCExperimentApi(api: JsonApi, baseUrl: string) {
  /** Every page of a list. The token goes with each request, so no link may lead elsewhere. */
  async function listed<T>(path: string, decode: Decode<T>): Promise<T[]> {
    const items: T[] = [];
    // Holds the paths already read. A link back to one of them would make the loop run forever,
    // with the same items added each time, so it ends in an error instead.
    const seen = new Set<string>();
    for (let next: string | undefined = path; next !== undefined;) {
      if (seen.has(next)) {
        throw new WordedError(
          wording("App Store Connect repeated a page of results. Refresh before continuing."),
        );
      }
      seen.add(next);
      const page: Page<T> = await api.get(next, pageDecoder(decode));
      items.push(...page.items);
      // The store gives full links, but `api.get` is called with paths, so the host is checked and
      // cut off. A page without a link ends the loop.
      next = page.next === undefined ? undefined : pathWithin(baseUrl, page.next);
    }
    return items;
  }

  const experimentPath = (id: string): string => `/v2/${EXPERIMENTS}/${storePathSegment(id)}`;
  const experiment = async (id: string): Promise<ASCExperiment> =>
    await api.get(experimentPath(id), decodeSingle(ASCExperiment.decode));
  const submissionPath = (id: string): string => `/v1/reviewSubmissions/${storePathSegment(id)}`;

  // An item has no attributes of its own, just the two relationships that tie the experiment to
  // the submission.
  async function addToSubmission(submissionId: string, experimentId: string): Promise<void> {
    await api.post(
      "/v1/reviewSubmissionItems",
      createBody("reviewSubmissionItems", undefined, {
        reviewSubmission: relationship("reviewSubmissions", submissionId),
        appStoreVersionExperimentV2: relationship(EXPERIMENTS, experimentId),
      }),
      decodeSingle(ASCResourceReference.decode),
    );
  }
  // The type allows one change at a time, so a submission can't be submitted and canceled in one
  // request.
  async function changeSubmission(
    submissionId: string,
    change: { submitted: true } | { canceled: true },
  ): Promise<void> {
    await api.patch(
      submissionPath(submissionId),
      updateBody("reviewSubmissions", submissionId, change),
      decodeSingle(ASCResourceReference.decode),
    );
  }
  /** Where only the answer to an earlier try got lost, the store refuses the next: it is done. */
  async function submit(submissionId: string): Promise<void> {
    try {
      await changeSubmission(submissionId, { submitted: true });
    } catch (error) {
      // Asked after any failure, not just a lost answer: the state decides, not the kind of error.
      const submission = api.get(submissionPath(submissionId), decodeSingle(isInReview));
      // If this reading fails too, it counts as "not in review", and the caller gets the error of
      // the submission, not that of the second request.
      if (!(await submission.catch(() => false))) throw error;
    }
  }

  return {
    // The limit is the size of a page, not of the result: `listed` goes on with the next 50.
    listExperiments: async (appId: string) =>
      await listed(
        `/v1/apps/${storePathSegment(appId)}/appStoreVersionExperimentsV2?limit=50`,
        ASCExperiment.decode,
      ),
    experiment,
    createExperiment: (
      appId: string,
      platform: ASCPlatform,
      name: string,
      trafficProportion: number,
    ) =>
      api.post(
        `/v2/${EXPERIMENTS}`,
        createBody(
          EXPERIMENTS,
          { name, platform, trafficProportion },
          { app: relationship("apps", appId) },
        ),
        decodeSingle(ASCExperiment.decode),
      ),
    /** Like `submit`, this may be done although the store refuses. */
    async startExperiment(id: string): Promise<ASCExperiment> {
      try {
        return await api.patch(
          experimentPath(id),
          updateBody(EXPERIMENTS, id, { started: true }),
          decodeSingle(ASCExperiment.decode),
        );
      } catch (error) {
        // A failed reading gives undefined here, so that the first error is still the one thrown.
        // Only an experiment that is now running turns the failure into a success.
        const now = await experiment(id).catch(() => undefined);
        if (now && ASCExperiment.isRunning(now)) return now;
        throw error;
      }
    },

    listTreatments: async (experimentId: string) =>
      await listed(
        `${experimentPath(experimentId)}/${TREATMENTS}?limit=50`,
        ASCExperimentTreatment.decode,
      ),
    createTreatment: (experimentId: string, name: string) =>
      api.post(
        `/v1/${TREATMENTS}`,
        createBody(
          TREATMENTS,
          { name },
          { appStoreVersionExperimentV2: relationship(EXPERIMENTS, experimentId) },
        ),
        decodeSingle(ASCExperimentTreatment.decode),
      ),
    listTreatmentLocalizations: async (treatmentId: string) =>
      await listed(
        `/v1/${TREATMENTS}/${storePathSegment(treatmentId)}/${LOCALIZATIONS}?limit=200`,
        ASCTreatmentLocalization.decode,
      ),
    createTreatmentLocalization: (treatmentId: string, locale: string) =>
      api.post(
        `/v1/${LOCALIZATIONS}`,
        createBody(
          LOCALIZATIONS,
          { locale },
          { appStoreVersionExperimentTreatment: relationship(TREATMENTS, treatmentId) },
        ),
        decodeSingle(ASCTreatmentLocalization.decode),
      ),

    /**
     * Uses an open submission that is empty or holds this experiment alone. One with anything else in
     * it is never sent, so that nothing goes to review by accident.
     */
    async submitExperimentForReview(
      appId: string,
      platform: ASCPlatform,
      experimentId: string,
    ): Promise<void> {
      // Looks at submissions for this app and platform that have not been sent yet.
      const open = await listed(
        `/v1/reviewSubmissions?filter%5Bapp%5D=${storePathSegment(appId)}&filter%5Bplatform%5D=${platform}&filter%5Bstate%5D=READY_FOR_REVIEW&limit=5`,
        ASCResourceReference.decode,
      );
      // For experiment E, a submission with no items gets E and is sent. One with just E is sent
      // as it is, which also finishes an earlier try that stopped after adding it. One with E and
      // something else is passed over.
      for (const { id } of open) {
        const items = await listed(
          `${submissionPath(id)}/items?include=appStoreVersionExperimentV2&limit=10`,
          experimentOfItem,
        );
        // An item that is no experiment decodes to undefined, which differs from the id, so it too
        // rules the submission out.
        if (items.some((item) => item !== experimentId)) continue;
        if (items.length === 0) await addToSubmission(id, experimentId);
        // Returning here makes sure that at most one submission is sent.
        return await submit(id);
      }
      // Reached only when each open submission holds something else. It stops here instead of
      // creating another beside them.
      if (open.length > 0) {
        throw new WordedError(
          wording(
            "App Store Connect already has an unsubmitted %@ review submission. Submit or remove it there first — this app won't add to it, so nothing else goes to review by accident.",
            ASCPlatform.displayName(platform),
          ),
        );
      }
      // The submission must exist before an item can point to it, so this comes first and its id
      // is used for both steps below.
      const { id } = await api.post(
        "/v1/reviewSubmissions",
        createBody("reviewSubmissions", { platform }, { app: relationship("apps", appId) }),
        decodeSingle(ASCResourceReference.decode),
      );
      // From here on a new submission is open at the store. If adding or sending fails, it is
      // canceled so that it isn't left behind. If that fails as well, a later call can still take
      // it up in the loop above.
      try {
        await addToSubmission(id, experimentId);
        await submit(id);
      } catch (error) {
        // The first failure is the one to tell.
        await changeSubmission(id, { canceled: true }).catch(() => undefined);
        throw error;
      }
    },
  };
}

/**
 * Says whether a submission has got past being sent. A missing state counts as no, so `submit`
 * then reports its error.
 */
const isInReview: Decode<boolean> = (json) => {
  const attributes = new JsonObject(json, "ReviewSubmission").get("attributes");
  const state = new JsonObject(attributes, "Attributes").optString("state") ?? "";
  return ["WAITING_FOR_REVIEW", "IN_REVIEW"].includes(state);
};

interface Page<T> {
  readonly items: readonly T[];
  readonly next: string | undefined;
}

/**
 * Wraps the decoder of one item into one for a whole page. An answer without links, or without a
 * next one, is the last page.
 */
function pageDecoder<T>(decode: Decode<T>): Decode<Page<T>> {
  return (json) => {
    const page = new JsonObject(json, "ASCListResponse");
    const links = page.optObject("links", (value) => new JsonObject(value, "Links"));
    return { items: page.array("data", decode), next: links?.optString("next") };
  };
}

/**
 * Turns a link into the path and query to ask for next. A relative link is resolved against
 * `baseUrl`, so "/v1/apps?cursor=2" comes back unchanged, while a link to another host throws.
 */
function pathWithin(baseUrl: string, link: string): string {
  // `canParse` comes first because `new URL` would throw its own error for a malformed link. This
  // way such a link gets the worded error below.
  const url = URL.canParse(link, baseUrl) ? new URL(link, baseUrl) : undefined;
  // An origin has no path and no slash at its end, so `baseUrl` must be written the same way, or
  // each next link would be refused.
  if (url?.origin !== baseUrl)
    throw new WordedError(wording("Unexpected App Store Connect pagination URL."));
  return url.pathname + url.search;
}

/**
 * Gives the id of the experiment an item stands for, or undefined where any step on the way is
 * missing. `submitExperimentForReview` relies on that undefined to notice other items.
 */
const experimentOfItem: Decode<string | undefined> = (json) => {
  const item = new JsonObject(json, "ReviewSubmissionItem");
  return item
    .optObject("relationships", (value) => new JsonObject(value, "Relationships"))
    ?.optObject("appStoreVersionExperimentV2", (value) => new JsonObject(value, "Relationship"))
    ?.optObject("data", (value) => new JsonObject(value, "Reference"))
    ?.optString("id");
};
