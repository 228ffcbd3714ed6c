/**
 * Loaded into the application's host by tests: each SIGUSR2 cuts its connections to the page, and
 * takes no new ones until the next.
 */
import http from "node:http";
import { syncBuiltinESMExports } from "node:module";

let isCut = false;
/** @type {Set<import("node:net").Socket>} */
const sockets = new Set();

const { createServer } = http;
http.createServer = (/** @type {any[]} */ ...values) => {
  const server = createServer(...values);
  server.prependListener("connection", (socket) => {
    if (isCut) socket.resetAndDestroy();
    sockets.add(socket);
    socket.once("close", () => sockets.delete(socket));
  });
  return server;
};
syncBuiltinESMExports();

process.on("SIGUSR2", () => {
  isCut = !isCut;
  if (isCut) for (const socket of sockets) socket.resetAndDestroy();
});
