import { build } from "../../scripts/prepare.js";

/** Before the first scenario: they run the application as its users do, so it must be built. */
export function setup(): void {
  build();
}
