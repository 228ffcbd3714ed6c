/*
 * Sends the path and headers of a request as a GET without a body, and streams the answer back
 * with its status.
 */
import { type IncomingMessage, request as ask, type ServerResponse } from "node:http";
import { pipeline } from "node:stream/promises";

/** Passes a request on to another server, and its answer back. */
export async function forwardTo(
  server: string,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  // Left out, so that Node names the other server as the host.
  const { host: _, ...headers } = request.headers;
  const answer = await new Promise<IncomingMessage>((resolve, reject) => {
    ask(new URL(request.url ?? "/", server), { headers }, resolve)
      .on("error", reject)
      .end();
  });
  response.writeHead(answer.statusCode ?? 502, answer.headers);
  await pipeline(answer, response);
}
