import { createServer, type RequestListener, type Server } from "node:http";

/** Fails where the port is taken, or is none. */
export async function listenLocally(
  port: number,
  handle: RequestListener,
  handleExpectation: RequestListener,
): Promise<Server> {
  const server = createServer(handle).on("checkContinue", handleExpectation);
  await new Promise<void>((resolve, reject) => {
    server.once("error", reject).listen(port, "127.0.0.1", resolve);
  });
  return server.on("error", (error) => {
    console.error("MCP server", error);
  });
}

/** Cuts off whoever still waits for an answer. */
export async function stopListening(server: Server): Promise<void> {
  await new Promise((resolve) => {
    server.close(resolve);
    server.closeAllConnections();
  });
}
