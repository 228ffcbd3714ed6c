import { onTestFailed, onTestFinished } from "vitest";
import { temporaryFolder } from "../temporaryFolder.ts";
import { connectAgent, type RunningAgent } from "./connectAgent.ts";
import type { StandInStores } from "./signInToStores.ts";

/** Starts the application with an agent that is connected to it, until the running test ends. */
export async function startWithAgent(stores?: StandInStores): Promise<RunningAgent> {
  const agent = await connectAgent(await temporaryFolder(), stores);
  onTestFinished(() => agent.dispose());
  return {
    ...agent,
    async call(name, args) {
      const answer = await agent.call(name, args);
      // Most tests expect data, and would only say that it isn't there.
      if (typeof answer === "string") {
        onTestFailed(() => console.error(`${name} was answered: ${answer}`));
      }
      return answer;
    },
  };
}
