import type { HelpTopic } from "./HelpTopic.ts";
import { backgrounds } from "./topics/backgrounds.ts";
import { devices } from "./topics/devices.ts";
import { editing } from "./topics/editing.ts";
import { exporting } from "./topics/exporting.ts";
import { googlePlay } from "./topics/googlePlay.ts";
import { importing } from "./topics/importing.ts";
import { locales } from "./topics/locales.ts";
import { projects } from "./topics/projects.ts";
import { rows } from "./topics/rows.ts";
import { settings } from "./topics/settings.ts";
import { shapes } from "./topics/shapes.ts";
import { SHORTCUTS } from "./topics/shortcutTopic.ts";
import { showcase } from "./topics/showcase.ts";
import { support } from "./topics/support.ts";
import { templates } from "./topics/templates.ts";
import { tips } from "./topics/tips.ts";
import { welcome } from "./topics/welcome.ts";

/** The help's articles, the first one first. */
export const HELP_SECTIONS: readonly HelpTopic[] = [
  welcome,
  projects,
  rows,
  templates,
  shapes,
  devices,
  backgrounds,
  editing,
  locales,
  importing,
  exporting,
  showcase,
  googlePlay,
  settings,
  SHORTCUTS,
  tips,
  support,
];
