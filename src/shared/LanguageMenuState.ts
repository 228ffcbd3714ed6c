/** What the Language menu shows of the open project. */
export interface LanguageMenuState {
  /** The languages in the project's order, the base language first. */
  readonly locales: readonly { readonly code: string; readonly label: string }[];
  readonly activeCode: string;
  readonly isBase: boolean;
  /** Whether the language shown differs from the base anywhere. */
  readonly canRevert: boolean;
  readonly canEditTranslations: boolean;
}
