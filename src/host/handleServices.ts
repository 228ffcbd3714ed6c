import { HostChannel } from "#shared/HostChannel.ts";
import {
  isService,
  type NoticeService,
  type RequestService,
  type ServiceTable,
  type SubscriptionService,
} from "#shared/services/declare.ts";
import type { DesktopShell, MessageListener, ShellWindow } from "./shell/DesktopShell.ts";

/**
 * The functions behind the services. Each receives the service's values as the page sent them, and
 * then the window that asked. The values are unknown until they are checked; a handler that trusts
 * one names its type.
 */
export type ServiceHandlers = HandlersOf<typeof HostChannel>;

type HandlersOf<Services> = {
  readonly [
    Name in keyof Services as Services[Name] extends SubscriptionService<infer _> ? never : Name
  ]?: HandlerOf<Services[Name]>;
};

type HandlerOf<Service> =
  Service extends RequestService<infer S>
    ? Handler<Parameters<S>, ReturnType<S> | Promise<ReturnType<S>>>
    : Service extends NoticeService<infer S>
      ? Handler<Parameters<S>, void | Promise<void>>
      : HandlersOf<Service>;

// Only a method's parameters may be narrower than declared.
type Handler<Values extends readonly unknown[], Answer> = {
  method(...values: [...Unchecked<Values>, window: ShellWindow]): Answer;
}["method"];
type Unchecked<Values> = { [Index in keyof Values]-?: unknown };

/** Installs the handlers; those of other services are installed elsewhere. */
export function handleServices(shell: DesktopShell, handlers: ServiceHandlers): void {
  install(shell, HostChannel, handlers, "");
}

function install(
  shell: DesktopShell,
  services: ServiceTable,
  handlers: object,
  group: string,
): void {
  for (const [name, handler] of Object.entries(handlers)) {
    const service = services[name];
    if (!isService(service)) {
      if (service) install(shell, service, handler, `${group}${name}.`);
      continue;
    }
    const { kind, valueCount } = service;
    const listener: MessageListener = (values, window) =>
      handler(...Array.from({ length: valueCount ?? 0 }, (_, index) => values[index]), window);
    if (kind === "request") shell.onRequest(group + name, listener);
    else shell.onNotice(group + name, listener);
  }
}

type Subscriptions = {
  [
    Name in keyof typeof HostChannel as (typeof HostChannel)[Name] extends SubscriptionService<
      infer _
    >
      ? Name
      : never
  ]: (typeof HostChannel)[Name] extends SubscriptionService<infer Value> ? Value : never;
};

/** Sends the window's page one value, for every function that subscribed to the service. */
export function sendNotice<Name extends keyof Subscriptions>(
  window: ShellWindow,
  name: Name,
  value: Subscriptions[Name],
): void {
  window.send(name, value);
}
