import { createContext } from "react";

/** Set by an inspector section, whose header and rule take the place of the bar's pills. */
export const BareSections = createContext(false);

/** The fields that the shown language overrides on the edited shape, each with its tooltip. */
export const OverrideMarks = createContext<ReadonlyMap<string, string>>(new Map());
