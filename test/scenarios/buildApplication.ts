import { build } from "../../scripts/prepare.js";

/** Runs before the first scenario: they start the application as its users do, built. */
export function setup(): void {
  build();
}
