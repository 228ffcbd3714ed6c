import type { StoreApi } from "zustand/vanilla";
import type { ProjectData } from "#domain/document/ProjectData.ts";
import type { Project } from "#domain/project/Project.ts";
import type { ResourceLoader } from "#render/resources/ResourceLoader.ts";

/** What an upload needs of the open project. */
export interface UploadProject {
  readonly project: Project;
  readonly store: Pick<StoreApi<UploadedState>, "getState" | "getInitialState" | "subscribe">;
  readonly loader: ResourceLoader;
}

export interface UploadedState {
  readonly document: ProjectData;
  /** Makes the document final, and gives it: a text that is being typed goes into it. */
  readonly commitPendingEdits: () => ProjectData;
  /** Ends with the edits under way: a picture that was dropped a moment ago is still being read. */
  readonly settled: () => Promise<void>;
}
