import { onTestFinished } from "vitest";
import { temporaryFolder } from "../temporaryFolder.ts";
import { connectAgent, type RunningAgent } from "./connectAgent.ts";
import type { StandInStores } from "./signInToStores.ts";

/** Starts the application with an agent that is connected to it, until the running test ends. */
export async function startWithAgent(stores?: StandInStores): Promise<RunningAgent> {
  const agent = await connectAgent(await temporaryFolder(), stores);
  onTestFinished(() => agent.dispose());
  return agent;
}
