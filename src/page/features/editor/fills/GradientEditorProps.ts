import type { GradientConfig } from "#domain/document/fills/GradientConfig.ts";

/** What the editor of a gradient takes, and each of its parts. */
export interface GradientEditorProps {
  /** Its stops keep their ids from one display to the next: they tell which one is selected. */
  readonly config: GradientConfig;
  readonly onChange: (config: GradientConfig, continuous: boolean) => void;
}
