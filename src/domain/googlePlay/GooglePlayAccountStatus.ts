/** What the host tells of the stored key: never the key itself. */
export interface GooglePlayAccountStatus {
  readonly hasServiceAccount: boolean;
  /** Why the stored key can't be read now. It is there all the same. */
  readonly keyFailure?: string;
  /** That of the service account. */
  readonly clientEmail?: string;
  readonly isDemoMode: boolean;
}
