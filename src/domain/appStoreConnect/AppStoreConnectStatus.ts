/** What the host tells of the stored credentials: never the key itself. */
export interface AppStoreConnectStatus {
  readonly issuerId: string;
  readonly keyId: string;
  readonly hasPrivateKey: boolean;
  /** Why the stored key can't be read now. It is there all the same. */
  readonly keyFailure?: string;
  readonly isDemoMode: boolean;
}

export const AppStoreConnectStatus = { isIssuerIdValid, isKeyIdValid, isConfigured };

function isIssuerIdValid(issuerId: string): boolean {
  return /^[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}$/i.test(issuerId.trim());
}

function isKeyIdValid(keyId: string): boolean {
  return /^[\dA-Z]{10}$/.test(keyId.trim());
}

/** The demo needs no key. */
function isConfigured(status: AppStoreConnectStatus): boolean {
  return (
    status.isDemoMode ||
    (isIssuerIdValid(status.issuerId) && isKeyIdValid(status.keyId) && status.hasPrivateKey)
  );
}
