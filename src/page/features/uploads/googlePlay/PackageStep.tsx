/*
 * Draws the step in which the user names the app and chooses whether its changes go to review. The
 * package name, the result of the check and the review choice live in the flow's store; the fields
 * show them and hand changes back through the flow's setters. Typing just changes the name, while
 * Enter calls `continueToPlan`, which trims the name, checks it when needed and moves on to the
 * plan. The message below the field follows the store's `verification`, so it can change without
 * anything happening here.
 */
import { type ReactElement, useState } from "react";
import { useStore } from "zustand";
import { EXAMPLE_PACKAGE_NAME } from "#domain/googlePlay/GooglePlayUploadValidator.ts";
import { message, t } from "#page/lib/interfaceLanguage.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { TextField } from "#page/ui/controls/TextField.tsx";
import { Menu } from "#page/ui/menus/Menu.tsx";
import { MenuSection, TextMenuItem } from "#page/ui/menus/MenuItems.tsx";
import { LinkedText } from "../LinkedText.tsx";
import type { GooglePlayFlow } from "./createGooglePlayFlow.ts";
import type { PackageVerification } from "./GooglePlayFlowState.ts";
import { googlePlayRecents } from "./googlePlayRecents.ts";
import styles from "./PackageStep.module.css";

/** Asks for the app, and whether its changes go to review. */
export function PackageStep({ flow }: { readonly flow: GooglePlayFlow }): ReactElement {
  // No selector is given, so the step is drawn again on any change of the flow's state, not just
  // of these three values.
  const { packageName, verification, sendForReview } = useStore(flow.store);
  // React runs `load` itself as the initial value when the step mounts. The list then stays as it
  // is for as long as the step is mounted, even if a name is remembered meanwhile.
  const [recents] = useState(googlePlayRecents.load);
  return (
    <div className={styles.step}>
      <div className={styles.group}>
        <h3 className={styles.heading}>{t("Package name")}</h3>
        <p className={styles.muted}>
          {t("The application ID of the app on Google Play, e.g.")} {EXAMPLE_PACKAGE_NAME}.
        </p>
        <div className={styles.field}>
          <TextField
            label={t("Package name")}
            placeholder={EXAMPLE_PACKAGE_NAME}
            value={packageName}
            selectOnOpen
            onChange={flow.setPackageName}
            onEnter={() => void flow.continueToPlan()}
          />
          {recents.length > 0 && (
            <Menu
              label={t("Recent package names")}
              width={240}
              align="end"
              trigger={<IconButton label={t("Recent package names")} icon="history" />}
            >
              <MenuSection>
                {recents.map((name) => (
                  <TextMenuItem key={name} onClick={() => flow.setPackageName(name)}>
                    {name}
                  </TextMenuItem>
                ))}
              </MenuSection>
            </Menu>
          )}
        </div>
        <Verification {...verification} />
      </div>
      <div className={styles.group}>
        <Switch
          label={t("Send changes to review")}
          checked={sendForReview}
          onChange={flow.setSendForReview}
        />
        <p className={styles.muted}>
          {sendForReview
            ? t("Screenshots will be submitted to Google Play review when uploaded.")
            : t(
                "Screenshots are saved as an un-reviewed draft and never sent for review. If this app doesn't allow that (some published apps don't), the upload stops without changing anything — turn this on to send them to review instead.",
              )}
        </p>
        {sendForReview && (
          <p className={styles.muted}>
            {t(
              "If a review is running, even one of an app update, Google cancels it and starts over with all changes.",
            )}
          </p>
        )}
      </div>
    </div>
  );
}

/**
 * The state is spread into the props, so `kind` still narrows the union here. There is no default
 * case: a new kind without a case fails the type check, as the return type leaves out undefined.
 */
function Verification(verification: PackageVerification): ReactElement | null {
  switch (verification.kind) {
    // `setPackageName` returns to this kind on each changed name, so an earlier verdict doesn't
    // stand beside a name it wasn't given for.
    case "unverified":
      return null;
    case "verifying":
      return (
        <p role="status" className={styles.muted}>
          {t("Checking access…")}
        </p>
      );
    // The name shown is the trimmed one that was checked, taken from the verification and not from
    // the field.
    case "verified":
      return (
        <p role="status" className={styles.verified}>
          {t("%@ is reachable by this service account.", verification.packageName)}
        </p>
      );
    // Reached by a refusal of the store and by a malformed name, for which the store isn't asked
    // at all. The alert role has it read out at once, unlike the quieter status role above.
    case "failed":
      return (
        <p role="alert" className={styles.failed}>
          <LinkedText text={message(verification.reason)} />
        </p>
      );
  }
}
