const LABEL_WIDTH = 12;

export interface DiagnosticFacts {
  readonly version: string;
  /** The operating system's release. */
  readonly release: string;
  readonly isMicrosoftStore: boolean;
  readonly language: string;
  readonly projectCount: number;
  /** Unknown when absent. */
  readonly freeMegabytes?: number;
  readonly platformName?: string;
}

/** The block that a user sends to support: counts and versions, nothing that the user wrote. */
export function diagnosticsText(facts: DiagnosticFacts): string {
  const { platformName = "Windows", freeMegabytes } = facts;
  const source = facts.isMicrosoftStore ? "Microsoft Store" : "Direct";
  return [
    `Zentarro ${facts.version} · ${platformName} ${facts.release}`,
    labelled("Source", platformName === "Web" ? "Web" : source),
    labelled("Language", facts.language),
    labelled("Projects", String(facts.projectCount)),
    ...(freeMegabytes === undefined ? [] : [labelled("Free disk", `${freeMegabytes} MB`)]),
  ].join("\n");
}

function labelled(label: string, value: string): string {
  return `${label.padEnd(LABEL_WIDTH)} ${value}`;
}
