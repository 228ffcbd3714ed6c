import { build } from "../../scripts/prepare.js";

/** Runs before the first scenario: all of them start the built application, as its users do. */
export function setup(): void {
  build();
}
