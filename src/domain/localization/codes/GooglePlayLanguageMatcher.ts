/** The languages of store listings on Google Play, which follow no rule; their case matters. */
const GOOGLE_PLAY_LISTING_LANGUAGES: ReadonlySet<string> = new Set(
  (
    "af am ar az-AZ be bg bn-BD ca cs-CZ da-DK de-DE el-GR en-AU en-CA en-GB en-IN en-SG " +
    "en-US en-ZA es-419 es-ES es-US et eu-ES fa fa-AE fa-AF fa-IR fi-FI fil fr-CA fr-FR gl-ES " +
    "gu hi-IN hr hu-HU hy-AM id is-IS it-IT iw-IL ja-JP ka-GE kk km-KH kn-IN ko-KR ky-KG " +
    "lo-LA lt lv mk-MK ml-IN mn-MN mr-IN ms ms-MY my-MM ne-NP nl-NL no-NO pa pl-PL pt-BR " +
    "pt-PT rm ro ru-RU si-LK sk sl sq sr sv-SE sw ta-IN te-IN th tr-TR uk ur vi zh-CN zh-HK " +
    "zh-TW zu"
  ).split(" "),
);

/** The listing language that each project language uploads to. */
const GOOGLE_PLAY_LANGUAGE_TABLE: ReadonlyMap<string, string> = new Map(
  Object.entries({
    en: "en-US",
    fr: "fr-FR",
    de: "de-DE",
    es: "es-ES",
    it: "it-IT",
    "pt-BR": "pt-BR",
    "pt-PT": "pt-PT",
    pt: "pt-BR",
    nl: "nl-NL",
    ru: "ru-RU",
    ja: "ja-JP",
    ko: "ko-KR",
    zh: "zh-CN",
    ar: "ar",
    hi: "hi-IN",
    tr: "tr-TR",
    pl: "pl-PL",
    sv: "sv-SE",
    da: "da-DK",
    fi: "fi-FI",
    no: "no-NO",
    uk: "uk",
    th: "th",
    vi: "vi",
    id: "id",
    ms: "ms",
    cs: "cs-CZ",
    el: "el-GR",
    he: "iw-IL",
    hu: "hu-HU",
    ro: "ro",
    sk: "sk",
    bg: "bg",
    hr: "hr",
    sr: "sr",
    ca: "ca",
    fa: "fa",
    bn: "bn-BD",
    fil: "fil",
    lt: "lt",
    lv: "lv",
    et: "et",
    sl: "sl",
    "sl-SI": "sl",
    kk: "kk",
    ta: "ta-IN",
    te: "te-IN",
    mr: "mr-IN",
    sw: "sw",
    af: "af",
    gu: "gu",
    kn: "kn-IN",
    ml: "ml-IN",
    pa: "pa",
    my: "my-MM",
    km: "km-KH",
    ne: "ne-NP",
    si: "si-LK",
    mn: "mn-MN",
    az: "az-AZ",
    ka: "ka-GE",
    hy: "hy-AM",
    be: "be",
    sq: "sq",
    mk: "mk-MK",
    is: "is-IS",
    eu: "eu-ES",
    gl: "gl-ES",
    "en-US": "en-US",
    "en-GB": "en-GB",
    "en-CA": "en-CA",
    "en-AU": "en-AU",
    "es-ES": "es-ES",
    "es-MX": "es-419",
    "fr-FR": "fr-FR",
    "fr-CA": "fr-CA",
    "zh-Hans": "zh-CN",
    "zh-Hant": "zh-TW",
  }),
);

export const GooglePlayLanguageMatcher = { playLanguageCode, defaultUploadCodes };

/** None for a language that Google Play has no listings in. */
function playLanguageCode(projectCode: string): string | undefined {
  return (
    GOOGLE_PLAY_LANGUAGE_TABLE.get(projectCode) ??
    GOOGLE_PLAY_LANGUAGE_TABLE.get(projectCode.toLowerCase()) ??
    (GOOGLE_PLAY_LISTING_LANGUAGES.has(projectCode) ? projectCode : undefined)
  );
}

/**
 * The project languages that upload unless the user says otherwise. Of those that share one
 * listing, it is the one of the listing's own code, else the first.
 */
function defaultUploadCodes(projectCodes: readonly string[]): ReadonlySet<string> {
  const winners = new Map<string, string>();
  for (const code of projectCodes) {
    const playCode = playLanguageCode(code);
    if (playCode === undefined) continue;
    if (code === playCode || !winners.has(playCode)) winners.set(playCode, code);
  }
  return new Set(winners.values());
}
