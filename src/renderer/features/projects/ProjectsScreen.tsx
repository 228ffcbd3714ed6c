/*
 * Reads the project index and the data directory from the host and shows the projects as cards, or
 * an empty state when there are none. Menu and prompt never touch the list themselves: both get
 * one function that runs a change and then has the whole index read again. What the grid shows
 * therefore comes from the last read, while the open menu, the prompt and the failure text are
 * state of the grid.
 */
import { type ReactElement, useState } from "react";
import { useStore } from "zustand";
import { Project } from "../../../domain/project/Project.ts";
import { ProjectIndex } from "../../../domain/project/ProjectIndex.ts";
import { appSettings } from "../../app/appSettings.ts";
import { t } from "../../lib/interfaceLanguage.ts";
import { useAsync } from "../../lib/useAsync.ts";
import { Button } from "../../ui/Button.tsx";
import { Icon } from "../../ui/Icon.tsx";
import { EmptyLibrary } from "./EmptyLibrary.tsx";
import { Logo } from "./Logo.tsx";
import { ProjectCard } from "./ProjectCard.tsx";
import { type OpenMenu, ProjectMenu } from "./ProjectMenu.tsx";
import { ProjectPrompt, type Prompt } from "./ProjectPrompt.tsx";
import styles from "./ProjectsScreen.module.css";

interface ProjectsScreenProps {
  readonly onOpen: (project: Project) => void;
  readonly onNewProject: () => void;
}

/** The project library: starred projects first. */
export function ProjectsScreen({ onOpen, onNewProject }: ProjectsScreenProps): ReactElement {
  // Until the read settles as "failed" or "loaded", only the header is drawn, so a new project can
  // be started meanwhile.
  const { library, reload } = useProjectIndex();
  return (
    <div className={styles.screen}>
      <header className={styles.header}>
        <Logo />
        <Button size="large" look="ghost" onClick={() => void host.revealDataDirectory()}>
          {t("Show Projects Folder")}
        </Button>
        <Button size="large" look="primary" onClick={onNewProject}>
          <Icon name="plus" />
          {t("New Project")}
        </Button>
      </header>
      {library.state === "failed" && (
        <p className={styles.failure}>{t("Couldn't read projects: ") + library.message}</p>
      )}
      {library.state === "loaded" && (
        <ProjectGrid
          {...library.value}
          reload={reload}
          onOpen={onOpen}
          onNewProject={onNewProject}
        />
      )}
    </div>
  );
}

interface Library {
  readonly index: ProjectIndex;
  readonly dataDirectory: string;
}

/**
 * The number itself means nothing. It is the read's one dependency, so raising it from 0 to 1
 * starts another read.
 */
function useProjectIndex() {
  const [version, setVersion] = useState(0);
  const library = useAsync(async (): Promise<Library> => {
    // Both are asked for at once, and if either is refused the whole read fails.
    const [stored, dataDirectory] = await Promise.all([
      host.readProjectIndex(),
      host.dataDirectory(),
    ]);
    return { index: ProjectIndex.fromFile(stored), dataDirectory };
  }, [version]);
  return { library, reload: () => setVersion((current) => current + 1) };
}

interface ProjectGridProps extends Library, ProjectsScreenProps {
  readonly reload: () => void;
}

function ProjectGrid(props: ProjectGridProps): ReactElement {
  const { index, dataDirectory, reload, onOpen, onNewProject } = props;
  const sortOrder = useStore(appSettings, (settings) => settings.projectSortOrder);
  // Menu and prompt are held apart, so a prompt that the menu opened stays when the menu closes.
  const [menu, setMenu] = useState<OpenMenu>();
  const [prompt, setPrompt] = useState<Prompt>();
  const [failure, setFailure] = useState<string>();

  // Reloads only after the change went through. A rejection ends here as the banner's text, and
  // the list stays as it was.
  const change = async (run: () => Promise<unknown>) => {
    try {
      await run();
      setFailure(undefined);
      reload();
    } catch (error) {
      console.error("Project change failed", error);
      // An error with an empty message falls through to its string form, such as "Error".
      const reason = (error instanceof Error && error.message) || String(error);
      setFailure(`Couldn't change the project: ${reason}`);
    }
  };

  const projects = listed(ProjectIndex.visibleProjects(index), sortOrder);
  // The hooks must all stay above this return, as React expects the same ones in each render.
  if (projects.length === 0) {
    return <EmptyLibrary dataDirectory={dataDirectory} onNewProject={onNewProject} />;
  }
  return (
    <main className={styles.library}>
      <h1 className={styles.heading}>{t("Projects")}</h1>
      {failure && (
        <p role="alert" className={styles.banner}>
          {failure}
        </p>
      )}
      <div className={styles.grid}>
        {projects.map((project) => (
          <ProjectCard
            key={project.id}
            project={project}
            onOpen={() => onOpen(project)}
            onMenu={(at) => setMenu({ project, at })}
          />
        ))}
      </div>
      {menu && (
        <ProjectMenu
          {...menu}
          onOpen={onOpen}
          onPrompt={setPrompt}
          onChange={change}
          onClose={() => setMenu(undefined)}
        />
      )}
      {prompt && (
        <ProjectPrompt {...prompt} onChange={change} onClose={() => setPrompt(undefined)} />
      )}
    </main>
  );
}

/** Starred projects first; within both parts the chosen order. */
function listed(projects: Project[], sortOrder: "creation" | "alphabetical"): Project[] {
  // The order "creation" is the one in which the index gives the projects; nothing is sorted for
  // it here.
  const sorted = sortOrder === "alphabetical" ? Project.sortedByName(projects) : projects;
  // Filtering keeps the order within each part: A, B starred, C, D starred becomes B, D, A, C.
  return [
    ...sorted.filter((project) => project.isStarred),
    ...sorted.filter((project) => !project.isStarred),
  ];
}
