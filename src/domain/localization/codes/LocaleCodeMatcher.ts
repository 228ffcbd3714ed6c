/** Matches language codes from outside, such as "en_US", to the languages of a project. */
export const LocaleCodeMatcher = { normalized, match, looksLikeLocaleCode, otherSpelling };

function normalized(code: string): string {
  return code.replaceAll("_", "-").toLowerCase();
}

/**
 * The project language that owns the code: the one equal to it, else the longest that it begins
 * with, so that "en-US" belongs to "en" and "en-GB" to "en-GB".
 */
function match(code: string, projectCodes: readonly string[]): string | undefined {
  const folded = normalized(code);
  let owner: string | undefined;
  for (const projectCode of projectCodes) {
    const isOwner = `${folded}-`.startsWith(`${projectCode.toLowerCase()}-`);
    if (isOwner && projectCode.length > (owner?.length ?? -1)) owner = projectCode;
  }
  return owner;
}

/** Whether a folder name or a part of a file name has the shape of a language code. */
function looksLikeLocaleCode(token: string): boolean {
  return /^[a-z]{2,3}(?:[-_][a-z\d]{2,4}){0,2}$/i.test(token);
}

/** The project language that the code means, too, though it is written otherwise: "pt_BR" for "pt-BR". */
function otherSpelling(code: string, projectCodes: readonly string[]): string | undefined {
  if (projectCodes.includes(code)) return undefined;
  const meant = fullCode(code);
  return meant && projectCodes.find((projectCode) => fullCode(projectCode) === meant);
}

/** The code with its script and region, so that "zh" is "zh-Hans". */
function fullCode(code: string): string | undefined {
  try {
    return new Intl.Locale(code.replaceAll("_", "-").replace(/^no\b/i, "nb")).maximize().toString();
  } catch {
    return undefined;
  }
}
