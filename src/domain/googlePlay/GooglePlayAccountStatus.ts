/** What the host tells of the stored key: never the key itself. */
export interface GooglePlayAccountStatus {
  readonly hasServiceAccount: boolean;
  /** That of the service account. */
  readonly clientEmail?: string;
  readonly isDemoMode: boolean;
}
