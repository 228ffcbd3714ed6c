import { build } from "../../scripts/prepare.js";

/** The scenarios run the application as its users do, so it must be built. */
export default function buildApplication(): void {
  build();
}
