/*
 * Renders the application into the page's "root" element, inside a guard that puts the crash
 * screen in its place when rendering fails.
 */
import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { FailureGuard } from "../ui/FailureGuard.tsx";
import { App } from "./App.tsx";
import { CrashScreen } from "./CrashScreen.tsx";

export function mountApp(): void {
  const root = document.getElementById("root");
  if (!root) throw new Error("The page has no root element");
  createRoot(root).render(
    <StrictMode>
      <FailureGuard fallback={<CrashScreen />}>
        <App />
      </FailureGuard>
    </StrictMode>,
  );
}
