/*
 * Turns an experiment into the payload that agents read, and supplies the names and checks that
 * other tools need around it. Summaries and error messages take their names from the same helpers,
 * so a nameless experiment is called the same in both. The two functions that require something
 * turn an undefined lookup into a tool error, which lets their callers go on with a value that is
 * surely there.
 */
import type { ASCAppStoreVersion } from "#domain/appStoreConnect/records/ASCAppStoreVersion.ts";
import { ASCExperiment } from "#domain/appStoreConnect/experiments/ASCExperiment.ts";
import { ASCExperimentDestination } from "#domain/appStoreConnect/experiments/ASCExperimentDestination.ts";
import type { ASCExperimentTreatment } from "#domain/appStoreConnect/experiments/ASCExperimentTreatment.ts";
import { ASC_PLATFORMS, ASCPlatform } from "#domain/appStoreConnect/ASCPlatform.ts";
import { Wording } from "#domain/core/Wording.ts";
import type { MCPPayload } from "../MCPResultEncoding.ts";
import { MCPToolError } from "../MCPToolError.ts";

/**
 * Handed over as a whole or not at all. Without it the treatments, can_add_treatment and the
 * product page id are all undefined, which differs from an experiment that was looked up and has
 * an empty list.
 */
interface Details {
  readonly treatments: readonly ASCExperimentTreatment[];
  /**
   * May be undefined even when treatments are known; only the page id is then without a value.
   */
  readonly productPage: ASCAppStoreVersion | undefined;
}

/** What agents read of an experiment; its treatments and product page where they were asked for. */
export function experimentSummary(experiment: ASCExperiment, details?: Details): MCPPayload {
  const { platform, state, trafficProportion } = experiment.attributes;
  return {
    id: experiment.id,
    name: experimentName(experiment),
    platform,
    state,
    status_text: Wording.english(ASCExperiment.statusText(experiment)),
    traffic_proportion: trafficProportion,
    editable: ASCExperiment.isEditable(experiment),
    can_start: ASCExperiment.canStart(experiment),
    next_step: Wording.english(ASCExperiment.guidance(experiment)),
    treatments: details?.treatments.map((treatment) => ({
      id: treatment.id,
      name: treatmentName(treatment),
    })),
    can_add_treatment: details && details.treatments.length < ASCExperiment.maxTreatments,
    product_page_version_id: details?.productPage?.id,
  };
}

export function experimentName({ attributes }: ASCExperiment): string {
  // An empty name gets the fallback too, which ?? would let through.
  return attributes.name || "Experiment";
}

export function treatmentName({ attributes }: ASCExperimentTreatment): string {
  return attributes.name || "Treatment";
}

/**
 * Narrows the store's platform text to one of the known platforms by comparing it with each. A
 * text that isn't among them gives undefined instead of an error, so the caller decides how much
 * it matters.
 */
export function experimentPlatform({ attributes }: ASCExperiment): ASCPlatform | undefined {
  return ASC_PLATFORMS.find((known) => known === attributes.platform);
}

export function requirePlatform(experiment: ASCExperiment): ASCPlatform {
  const platform = experimentPlatform(experiment);
  if (platform) return platform;
  // The raw text goes into the message, and a missing or empty one shows as "none".
  const given = experiment.attributes.platform || "none";
  throw MCPToolError.expected(
    `Experiment ${experimentName(experiment)} has an unsupported platform (${given}).`,
  );
}

/** The version whose page the experiment is tested against. */
export function requireProductPage(
  appId: string,
  platform: ASCPlatform,
  versions: readonly ASCAppStoreVersion[],
): ASCAppStoreVersion {
  const page = ASCExperimentDestination.productPage(platform, versions);
  if (page) return page;
  throw MCPToolError.expected(
    `App ${appId} has no ${ASCPlatform.displayName(platform)} version on the App Store to run an experiment against.`,
  );
}
