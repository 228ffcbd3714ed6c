import { appSettings } from "../settings/appSettings.ts";
import { initializeInterfaceLanguage } from "../lib/interfaceLanguage.ts";
import "../ui/base.css";

// The screens build tables of translated labels as they load, so the language comes first.
await initializeInterfaceLanguage(appSettings.getState().appLanguageOverride);
const { mountApp } = await import("./mountApp.tsx");
mountApp();
