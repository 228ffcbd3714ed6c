/*
 * Checks the store's HTTP client, and how failed connections are classified, with requests to a
 * server that each test starts for itself. The server echoes the method until a test tells it to
 * fail, and the test then looks at the error, the number of attempts or the server's journal.
 * Pauses between attempts take no time unless a test drops the sleep option.
 */
import { expect, test, vi } from "vitest";
import { type Fault, StandInServer, type StoreRequest } from "#test/stores/StandInServer.ts";
import { untilTestEnds } from "#test/stores/untilTestEnds.ts";
import type { StoreTransport } from "#domain/store/StoreCallError.ts";
import { createStoreHttp, type StoreExchange, type StoreHttpOptions } from "./storeHttp.ts";
import { transportFailure } from "./transportFailure.ts";

/**
 * The address is known only once the server listens, so start fills it in after construction.
 */
class EchoServer extends StandInServer {
  url = "";
  static async start(): Promise<EchoServer> {
    const server = new EchoServer();
    server.url = await server.listen(({ method }: StoreRequest) => ({ status: 200, body: method }));
    return server;
  }
}

function optionsFor(baseUrl: string): StoreHttpOptions {
  return {
    store: "Google Play",
    baseUrl,
    fetch,
    bearerToken: async () => "secret",
    // No message is found in an answer, so the errors expected below carry the bare status or the
    // caller's failureMessage.
    errorMessage: () => undefined,
    sleep: async () => undefined,
  };
}

function clientOf(baseUrl: string, options: Partial<StoreHttpOptions> = {}) {
  return createStoreHttp({ ...optionsFor(baseUrl), ...options });
}

// The kinds differ in what is known of the request: undelivered means it can't have arrived,
// ambiguous that it may have.
test.each<[code: string, StoreTransport]>([
  ["ENETUNREACH", "offline"],
  ["ENOTFOUND", "undelivered"],
  ["ECONNREFUSED", "undelivered"],
  ["EACCES", "undelivered"],
  ["ECONNRESET", "ambiguous"],
  ["ECONNABORTED", "ambiguous"],
  ["UND_ERR_HEADERS_TIMEOUT", "ambiguous"],
  ["CERT_HAS_EXPIRED", "other"],
])("a request that failed with %s ended %s", (code, transport) => {
  // Fetch rejects with a general TypeError and puts the network error in its cause; the code and
  // the message have to come from there.
  const cause = Object.assign(new Error(`connect ${code}`), { code });
  expect(transportFailure(new TypeError("fetch failed", { cause }))).toEqual({
    kind: "transport",
    transport,
    message: `connect ${code}`,
  });
});

test("a time limit that passed leaves open whether the request arrived", async () => {
  const server = await untilTestEnds(EchoServer.start());
  server.failNext({ kind: "silence" });
  const error = await fetch(server.url, { signal: AbortSignal.timeout(20) }).catch(
    (reason: unknown) => reason,
  );
  expect(transportFailure(error).transport).toBe("ambiguous");
});

test("a POST that reached nobody is sent again", async () => {
  const server = await EchoServer.start();
  // Closing the server leaves an address where connections are refused.
  await server.close();
  const attempts = vi.fn(fetch);
  const http = clientOf(server.url, { fetch: attempts });
  await expect(http.data({ method: "POST", path: "/" })).rejects.toMatchObject({
    failure: { transport: "undelivered", message: expect.stringContaining("ECONNREFUSED") },
  });
  // The first attempt and two repeats; then the last failure reaches the caller.
  expect(attempts).toHaveBeenCalledTimes(3);
});

test.each<[string, Fault]>([
  ["a silent store", { kind: "silence" }],
  ["a pause between two attempts", { kind: "status", status: 503, retryAfter: "60" }],
])("a signal cuts %s short", async (_, fault) => {
  const server = await untilTestEnds(EchoServer.start());
  // The fault has to last for both calls below, the data request and the transfer.
  server.failNext(fault, {}, Infinity);
  // Leaves out the sleep that returns at once. With it, the 60 second pause would be over
  // immediately and there would be nothing for the signal to interrupt.
  const { sleep: _pause, ...options } = optionsFor(server.url);
  const http = createStoreHttp(options);
  const reason = new Error("cancelled");
  const request = { method: "GET", signal: abortedIn(200, reason) };
  await expect(http.data({ ...request, path: "/" })).rejects.toBe(reason);
  // The first signal has already fired by now, so the transfer needs one of its own.
  const transfer = { ...request, signal: abortedIn(200, reason), failureMessage: "No" };
  await expect(http.transfer({ ...transfer, url: server.url })).rejects.toBe(reason);
});

function abortedIn(ms: number, reason: Error): AbortSignal {
  const controller = new AbortController();
  setTimeout(() => controller.abort(reason), ms);
  return controller.signal;
}

test("a redirect takes the token nowhere", async () => {
  const [server, other] = [
    await untilTestEnds(EchoServer.start()),
    await untilTestEnds(EchoServer.start()),
  ];
  // A 307 asks for the same method and body at the new address, so following it would show up in
  // the other server's journal.
  server.failNext({ kind: "status", status: 307, location: `${other.url}/elsewhere` });
  const http = clientOf(server.url);
  await expect(http.data({ method: "POST", path: "/" })).rejects.toThrow("HTTP 307");
  expect(other.journal).toEqual([]);
});

test("each attempt is told, a transfer without its address", async () => {
  const server = await untilTestEnds(EchoServer.start());
  const exchanges: StoreExchange[] = [];
  const onExchange = (exchange: StoreExchange): void => {
    exchanges.push(exchange);
    // A listener that fails must not disturb the request: the calls below still end with their own
    // results.
    throw new Error("disk full");
  };
  vi.spyOn(console, "warn").mockReturnValue();
  const http = clientOf(server.url, { onExchange });
  // One call makes two exchanges here, the refused attempt and the repeat that succeeds.
  server.failNext({ kind: "status", status: 429, retryAfter: "7" });
  await http.data({ method: "GET", path: "/a?b=1" });
  // The signature stands in the answer as well as in the transfer's address, so the check at the
  // end covers both ways into the log.
  server.failNext({ kind: "status", status: 403, body: { signature: "abc" } });
  const transfer = { method: "PUT", url: `${server.url}/c?signature=abc`, failureMessage: "No" };
  await expect(http.transfer({ ...transfer, logTarget: "chunk 1" })).rejects.toThrow(
    "Google Play returned 403: No",
  );
  // Without a logTarget the transfer isn't told at all: the expected list goes straight from chunk
  // 1 to chunk 2.
  await http.transfer(transfer);
  // Three drops use up all three attempts; with two, the last attempt would succeed.
  server.failNext({ kind: "dropBefore" }, {}, 3);
  await expect(http.transfer({ ...transfer, logTarget: "chunk 2" })).rejects.toThrow();
  expect(
    exchanges.map(({ path, outcome }) => [
      path,
      outcome.kind === "response" ? outcome.status : String(outcome.error),
    ]),
  ).toEqual([
    ["/a?b=1", 429],
    ["/a?b=1", 200],
    ["chunk 1", 403],
    ...Array.from({ length: 3 }, () => ["chunk 2", "Error: Upload transfer failed"]),
  ]);
  expect(JSON.stringify(exchanges)).not.toContain("signature");
  // Only the two attempts of the GET carry the token; the transfers are sent without it.
  expect(server.journal.filter(({ headers }) => headers.authorization)).toHaveLength(2);
});

// The token is fetched before the request, so its failure reaches the caller unchanged and fetch
// isn't called.
test("without a token nothing is sent", async () => {
  const attempts = vi.fn(fetch);
  const failure = new Error("no key");
  const bearerToken = (): Promise<never> => Promise.reject(failure);
  const http = clientOf("http://127.0.0.1:1", { fetch: attempts, bearerToken });
  await expect(http.data({ method: "GET", path: "/" })).rejects.toBe(failure);
  expect(attempts).not.toHaveBeenCalled();
});
