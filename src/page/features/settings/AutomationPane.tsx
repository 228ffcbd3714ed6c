/*
 * Shows the state of the host's server for AI agents and sends the user's requests to it. Control
 * runs in a circle: a click calls the host through ask, the host tells a new status,
 * useServerStatus stores it and the pane renders again. No request changes the shown status by
 * itself, so the switch can't run ahead of the server. Copying the setup stands apart from this
 * circle and keeps its outcome in AgentSetupField.
 */
import { type ReactElement, useEffect, useState } from "react";
import { failureText } from "#domain/core/failureText.ts";
import { Wording } from "#domain/core/Wording.ts";
import { arrange, message, t } from "#page/lib/interfaceLanguage.ts";
import { Button } from "#page/ui/Button.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { Told } from "#page/ui/Told.tsx";
import type { MCPServerNotice, MCPServerStatus } from "#shared/services/agentServices.ts";
import { KEYRING_ASKS, SettingsProblem } from "../uploads/StoreSettings.tsx";
import styles from "./AutomationPane.module.css";
import { Field, Footnote, Group } from "./paneLayout.tsx";

/**
 * Being a Record over the states of the shared type, this fails to compile when a state is added
 * there without a label here.
 */
const STATE_LABELS: Readonly<Record<MCPServerStatus["state"], string>> = {
  stopped: "Off",
  starting: "Starting…",
  running: "Running",
  failed: "Couldn't start",
};

/**
 * Kept as plain English; the pane passes the chosen text through t when it renders.
 */
const NOTICES: Readonly<Record<MCPServerNotice, string>> = {
  keyringAsks: KEYRING_ASKS,
  temporaryToken:
    "The access token isn't kept in a keyring, so it lasts until Zentarro quits. After that, your agents need the setup again.",
  portTaken:
    "Agents send the access token to the program that uses this port. If you don't trust it, quit it, then regenerate the token here.",
};

/** The server for AI agents, as the host tells it. Its token never comes here. */
export function AutomationPane(): ReactElement | null {
  const status = useServerStatus();
  // Before the first status there is nothing true to show, so the pane stays empty instead of
  // guessing a position for the switch.
  if (!status) return null;
  const { enabled, state, url, error, hasToken, notice } = status;
  return (
    <>
      <Group>
        <Switch
          spread
          label={t("Enable MCP server")}
          checked={enabled}
          onChange={(on) => ask(host.setMcpEnabled(on))}
        />
        <Field label={t("Status")}>
          <span role="status" className={state === "failed" ? styles.failed : undefined}>
            {STATE_LABELS[state]}
          </span>
          {state === "failed" && (
            <Button onClick={() => ask(host.setMcpEnabled(true))}>{t("Try Again")}</Button>
          )}
        </Field>
        <Field label={t("Server URL")}>
          <code className={styles.url}>{url}</code>
        </Field>
        <Field label={t("Access Token")}>
          {hasToken && <span aria-hidden>••••••••••••</span>}
          <Button onClick={() => ask(host.regenerateMcpToken())}>
            {t("Regenerate Access Token")}
          </Button>
        </Field>
      </Group>
      {error !== undefined && (
        <Footnote>
          <span role="alert" className={styles.failed}>
            {message(Wording.of(error))}
          </span>
        </Footnote>
      )}
      <Told>{notice && <Footnote>{t(NOTICES[notice])}</Footnote>}</Told>
      <Group>
        <AgentSetupField />
      </Group>
      <Footnote>
        {t(
          "Lets AI agents such as Claude Code drive this app while it runs: create projects, edit rows and shapes, import screenshots, translate texts, render previews and export. Paste the agent prompt into your agent, or the configuration into its MCP settings.",
        )}
        {hasToken && ` ${arrange("Both include the access token; keep them private.")}`}
      </Footnote>
    </>
  );
}

/** Undefined until the host has told it. */
function useServerStatus(): MCPServerStatus | undefined {
  const [status, setStatus] = useState<MCPServerStatus>();
  useEffect(() => {
    // Subscribes before asking, so a status told while the answer is still under way reaches the
    // pane too. Both ways end in the same setStatus.
    const unsubscribe = host.onMcpStatus(setStatus);
    // When the question fails, that is only logged, and the pane stays empty until the host tells
    // a status of its own accord.
    host.mcpStatus().then(setStatus, logFailure);
    return unsubscribe;
  }, []);
  return status;
}

function AgentSetupField(): ReactElement {
  // The kind copied last, one at most: after "prompt" and then "configuration", only the second
  // button reads "Copied".
  const [copied, setCopied] = useState<"prompt" | "configuration">();
  const [failure, setFailure] = useState<string>();
  const copy = async (kind: "prompt" | "configuration") => {
    // Takes away the message of an earlier try, so that one shown afterwards belongs to this try.
    setFailure(undefined);
    try {
      await host.copyMcpSetup(kind);
      // Comes after the await, so a rejected copy skips it and no button claims a success.
      setCopied(kind);
    } catch (error) {
      setFailure(failureText(error));
    }
  };
  return (
    <>
      <Field label={t("Agent setup")}>
        <Button onClick={() => void copy("prompt")}>
          {copied === "prompt" ? t("Copied") : t("Copy Agent Prompt")}
        </Button>
        <Button onClick={() => void copy("configuration")}>
          {copied === "configuration" ? t("Copied") : t("Copy Configuration (JSON)")}
        </Button>
      </Field>
      {failure !== undefined && <SettingsProblem text={Wording.of(failure)} />}
    </>
  );
}

/** What a request changes comes back as a notice. */
function ask(request: Promise<void>): void {
  // Nobody awaits the request, so without this a rejection would go unhandled. The user sees a
  // failure only if the host tells it in a status.
  request.catch(logFailure);
}

function logFailure(error: unknown): void {
  console.error("The server for agents didn't answer", error);
}
