/** Who may use the agents' endpoint. */
import { timingSafeEqual } from "node:crypto";

const SCHEME = "bearer ";
const OWN_HOSTS = ["127.0.0.1", "localhost", "[::1]"];

/** The comparison takes as long for a token that is nearly right as for any other. */
export function isAuthorized(header: string | undefined, token: string | undefined): boolean {
  const value = header?.trim() ?? "";
  if (!token || value.slice(0, SCHEME.length).toLowerCase() !== SCHEME) return false;
  const given = Buffer.from(value.slice(SCHEME.length));
  const expected = Buffer.from(token);
  return given.length === expected.length && timingSafeEqual(given, expected);
}

/** Agents send no Origin, web pages always do: those of other sites are kept out. */
export function isAllowedOrigin(origin: string | undefined): boolean {
  if (origin === undefined) return true;
  return URL.canParse(origin) && OWN_HOSTS.includes(new URL(origin).hostname);
}
