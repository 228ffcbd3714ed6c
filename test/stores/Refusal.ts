/*
 * An exception that carries its own HTTP answer. Code that handles a request throws it with a code
 * and a detail, which ends the handling there, and answerResources catches it and returns
 * `answer`. The code alone picks status and title from the table.
 */
import type { StoreAnswer } from "./StandInServer.ts";

/** Why App Store Connect refuses, in its own words. */
const REASONS = {
  NOT_AUTHORIZED: [401, "Authentication credentials are missing or invalid."],
  NOT_FOUND: [404, "The specified resource does not exist"],
  FORBIDDEN_ERROR: [403, "This request is forbidden for security reasons"],
  "PARAMETER_ERROR.INVALID": [400, "A parameter has an invalid value"],
  "ENTITY_ERROR.ATTRIBUTE.INVALID": [409, "An attribute value is invalid."],
  "ENTITY_ERROR.ATTRIBUTE.REQUIRED": [409, "The provided entity is missing a required attribute"],
  "ENTITY_ERROR.ATTRIBUTE.UNKNOWN": [409, "The provided entity includes an unknown attribute"],
  "ENTITY_ERROR.RELATIONSHIP.INVALID": [
    409,
    "The provided entity includes a relationship with an invalid value",
  ],
  STATE_ERROR: [409, "The request cannot be fulfilled because of the state of another resource."],
} as const;

/** What the store doesn't do. */
export class Refusal extends Error {
  readonly code: keyof typeof REASONS;

  constructor(code: keyof typeof REASONS, detail: string) {
    super(detail);
    this.code = code;
  }

  get answer(): StoreAnswer {
    const { code, message: detail } = this;
    // NOT_FOUND gives the number 404 for the response's status line, while the body repeats it as
    // the text "404".
    const [status, title] = REASONS[code];
    return { status, body: { errors: [{ status: String(status), code, title, detail }] } };
  }
}
