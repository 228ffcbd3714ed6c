/** What the host tells of the stored key: never the key itself. */
export interface GooglePlayAccountStatus {
  readonly hasServiceAccount: boolean;
  /** Why the stored key can't be read now. It is there all the same. */
  readonly keyFailure?: string;
  /** The service account's address. */
  readonly clientEmail?: string;
  readonly isDemoMode: boolean;
}
