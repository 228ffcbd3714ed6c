import type { ReactNode } from "react";
import { t } from "#page/lib/interfaceLanguage.ts";
import { isWeb } from "#page/lib/isWeb.ts";
import type { IconName } from "#page/ui/Icon.tsx";
import { AppStoreConnectSettingsPane } from "../uploads/appStoreConnect/AppStoreConnectSettingsPane.tsx";
import { GooglePlaySettingsPane } from "../uploads/googlePlay/GooglePlaySettingsPane.tsx";
import { AboutPane } from "./AboutPane.tsx";
import { AttributionsPane } from "./AttributionsPane.tsx";
import { AutomationPane } from "./AutomationPane.tsx";
import { ExportPane } from "./ExportPane.tsx";
import { GeneralPane } from "./GeneralPane.tsx";
import type { PaneProps } from "./PaneProps.ts";

export interface SettingsPane {
  readonly id: string;
  readonly label: string;
  readonly icon: IconName;
  readonly Content: (props: PaneProps) => ReactNode;
}

/** The panes in the order of the sidebar; the dialog opens on the first. */
export function panes(): readonly [SettingsPane, ...SettingsPane[]] {
  return [
    { id: "general", label: t("General"), icon: "settings", Content: GeneralPane },
    { id: "export", label: t("Export"), icon: "download", Content: ExportPane },
    ...(isWeb() ? [] : desktopPanes()),
    { id: "attributions", label: t("Attributions"), icon: "shapes", Content: AttributionsPane },
    { id: "about", label: t("About"), icon: "info", Content: AboutPane },
  ];
}

function desktopPanes(): readonly SettingsPane[] {
  return [
    { id: "automation", label: t("Automation"), icon: "sparkles", Content: AutomationPane },
    {
      id: "googlePlay",
      label: t("Google Play"),
      icon: "upload",
      Content: GooglePlaySettingsPane,
    },
    {
      id: "appStoreConnect",
      label: t("App Store Connect"),
      icon: "upload",
      Content: AppStoreConnectSettingsPane,
    },
  ];
}
