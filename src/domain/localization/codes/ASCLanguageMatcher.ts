/** Languages that the App Store offers only with a region or script. */
const WITH_REGION = {
  en: "en-US",
  fr: "fr-FR",
  de: "de-DE",
  es: "es-ES",
  nl: "nl-NL",
  ar: "ar-SA",
  zh: "zh-Hans",
  pt: "pt-BR",
  sl: "sl-SI",
  bn: "bn-BD",
  gu: "gu-IN",
  kn: "kn-IN",
  ml: "ml-IN",
  mr: "mr-IN",
  or: "or-IN",
  pa: "pa-IN",
  ta: "ta-IN",
  te: "te-IN",
  ur: "ur-PK",
};

const AS_THEY_ARE = (
  "ca cs da el fi he hi hr hu id it ja ko ms no pl ro ru sk sv th tr uk vi " +
  "en-GB en-CA en-AU es-MX fr-CA pt-PT zh-Hant"
).split(" ");

/** The App Store's languages, and the project codes that stand for them, by lower-case code. */
const APP_STORE_CODES: ReadonlyMap<string, string> = new Map(
  [
    ...Object.entries(WITH_REGION),
    ...[...Object.values(WITH_REGION), ...AS_THEY_ARE].map((code) => [code, code] as const),
  ].map(([projectCode, appStoreCode]) => [projectCode.toLowerCase(), appStoreCode]),
);

export const ASCLanguageMatcher = { appStoreLanguageCode };

/** The App Store's code for a project language; none where the store has no such language. */
function appStoreLanguageCode(projectCode: string): string | undefined {
  return APP_STORE_CODES.get(projectCode.toLowerCase());
}
