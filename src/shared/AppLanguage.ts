/** The languages that the interface speaks, in the order in which they are listed. */
const available = [
  "ar",
  "bn",
  "ca",
  "cs",
  "da",
  "de",
  "el",
  "en",
  "es",
  "fa",
  "fi",
  "fr",
  "gu",
  "he",
  "hi",
  "hr",
  "hu",
  "id",
  "it",
  "ja",
  "kn",
  "ko",
  "ml",
  "mr",
  "ms",
  "nb",
  "nl",
  "pl",
  "pt-BR",
  "pt-PT",
  "ro",
  "ru",
  "sk",
  "sl",
  "sv",
  "ta",
  "te",
  "th",
  "tr",
  "uk",
  "ur",
  "vi",
  "zh-Hans",
  "zh-Hant",
] as const;

export const AppLanguage = { available, direction, displayName, resolve };

const RIGHT_TO_LEFT_SCRIPTS = new Set(["Adlm", "Arab", "Hebr", "Nkoo", "Rohg", "Syrc", "Thaa"]);

function direction(code: string): "ltr" | "rtl" {
  const { script = "" } = new Intl.Locale(code).maximize();
  return RIGHT_TO_LEFT_SCRIPTS.has(script) ? "rtl" : "ltr";
}

/** The language's name for itself; the code when the system knows none. */
function displayName(code: string): string {
  try {
    const name = new Intl.DisplayNames([code], { type: "language" }).of(code) ?? code;
    const first = String.fromCodePoint(name.codePointAt(0) ?? 0);
    return first.toLocaleUpperCase(code) + name.slice(first.length);
  } catch {
    return code;
  }
}

/** The user's choice when it is one of ours, else the first preferred language that we speak. */
function resolve(override: string, preferred: readonly string[]): string {
  const chosen = listed(override);
  if (chosen) return chosen;
  for (const code of preferred) {
    const match = listed(code) ?? closest(code);
    if (match) return match;
  }
  return "en";
}

function listed(code: string): string | undefined {
  return available.find((entry) => entry.toLowerCase() === code.toLowerCase());
}

/** Completes a tag with its likely script and region first: a bare "zh" is Simplified Chinese. */
function closest(code: string): string | undefined {
  let tag: Intl.Locale;
  try {
    tag = new Intl.Locale(code.replaceAll("_", "-")).maximize();
  } catch {
    return undefined;
  }
  if (tag.language === "zh") return tag.script === "Hant" ? "zh-Hant" : "zh-Hans";
  if (tag.language === "pt") return tag.region === "BR" ? "pt-BR" : "pt-PT";
  return listed(tag.language === "no" ? "nb" : tag.language);
}
