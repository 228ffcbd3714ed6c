import type { ASCAppStoreVersion } from "../records/ASCAppStoreVersion.ts";
import type {
  ASCCustomProductPage,
  ASCCustomProductPageVersion,
} from "../records/ASCCustomProductPage.ts";

export interface ASCCustomProductPageDestination {
  readonly page: ASCCustomProductPage;
  readonly version: ASCCustomProductPageVersion;
}

export const ASCCustomProductPageDestination = {
  id: ({ version }: ASCCustomProductPageDestination): string => version.id,
  planningVersion,
};

/** The page's version as rows are planned against it. Custom product pages are for iOS only. */
function planningVersion({ version }: ASCCustomProductPageDestination): ASCAppStoreVersion {
  return {
    id: version.id,
    attributes: {
      versionString: version.attributes.version ?? "",
      appStoreState: version.attributes.state,
      platform: "IOS",
    },
  };
}
