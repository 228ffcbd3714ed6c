import type { RunningAgent } from "./connectAgent.ts";

interface Preview {
  readonly plan_id: string;
  readonly sets: readonly { readonly set_id: string }[];
}

/** A new preview of what the App Store would get, and the arguments that apply all of it. */
export async function reviewSync(agent: RunningAgent, project_id: string) {
  const job = await agent.call("preview_app_store_screenshot_sync", { project_id });
  const { result: preview } = job as { readonly result: Preview };
  const set_ids = preview.sets.map(({ set_id }) => set_id);
  return { preview, apply: { plan_id: preview.plan_id, set_ids, confirm: true } };
}
