/*
 * Shows the library as a grid of cards and carries out the changes asked for there. The index is
 * read again whenever the library version changes; the grid sorts it and holds the open menu, the
 * open prompt and the last failure. A menu item either changes the project directly or opens a
 * prompt, and both end in the same change handler, which reloads on success. When a deleted card
 * takes the focus with it, a neighbour receives it.
 */
import {
  type ReactElement,
  type RefObject,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { useStore } from "zustand";
import { failureText } from "#domain/core/failureText.ts";
import { Project } from "#domain/project/Project.ts";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import { appSettings } from "#page/settings/appSettings.ts";
import { arrange, t } from "#page/lib/interfaceLanguage.ts";
import { isWeb } from "#page/lib/isWeb.ts";
import { libraryChanged, libraryVersion } from "#page/lib/libraryVersion.ts";
import { useAsync } from "#page/lib/useAsync.ts";
import { Button } from "#page/ui/Button.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { EmptyLibrary } from "./EmptyLibrary.tsx";
import { Logo } from "./Logo.tsx";
import { ProjectCard } from "./ProjectCard.tsx";
import { type OpenMenu, ProjectMenu } from "./ProjectMenu.tsx";
import { ProjectPrompt, type Prompt } from "./ProjectPrompt.tsx";
import styles from "./ProjectsScreen.module.css";

interface ProjectsScreenProps {
  /** The project that was open before: its card is in view and has the focus. */
  readonly leftId: string | undefined;
  readonly onOpen: (project: Project) => void;
  readonly onNewProject: () => void;
}

/** The project library: starred projects first. */
export function ProjectsScreen(props: ProjectsScreenProps): ReactElement {
  const { library, reload } = useProjectIndex();
  return (
    <div className={styles.screen}>
      <header className={styles.header}>
        <Logo />
        {!isWeb() && (
          <Button size="large" look="ghost" onClick={() => void host.revealDataDirectory()}>
            {t("Show Projects Folder")}
          </Button>
        )}
        <Button size="large" look="primary" onClick={props.onNewProject}>
          <Icon name="plus" />
          {t("New Project")}
        </Button>
      </header>
      {library.state === "failed" && (
        <p className={styles.failure}>{t("Couldn't read projects: ") + library.message}</p>
      )}
      {library.state === "loaded" && <ProjectGrid {...props} {...library.value} reload={reload} />}
    </div>
  );
}

interface Library {
  readonly index: ProjectIndex;
  readonly dataDirectory: string;
}

function useProjectIndex() {
  const version = useStore(libraryVersion);
  // The version is the only dependency, so a new version is what brings a new read. Index and
  // directory arrive together, and a failure of either fails the load.
  const library = useAsync(async (): Promise<Library> => {
    const [stored, dataDirectory] = await Promise.all([
      host.readProjectIndex(),
      host.dataDirectory(),
    ]);
    return { index: ProjectIndex.fromFile(stored), dataDirectory };
  }, [version]);
  return { library, reload: libraryChanged };
}

interface ProjectGridProps extends Library, ProjectsScreenProps {
  readonly reload: () => void;
}

function ProjectGrid(props: ProjectGridProps): ReactElement {
  const { index, dataDirectory, reload, onOpen, onNewProject } = props;
  const sortOrder = useStore(appSettings, (settings) => settings.projectSortOrder);
  const [menu, setMenu] = useState<OpenMenu>();
  const [prompt, setPrompt] = useState<Prompt>();
  const [failure, setFailure] = useState<string>();

  // Every change made from the menu or a prompt runs through here. A rejection is caught and
  // shown, so callers may drop the returned promise.
  const change = async (run: () => Promise<unknown>) => {
    try {
      await run();
      // Cleared only after success, so an earlier message stays up while a new attempt runs.
      setFailure(undefined);
      reload();
    } catch (error) {
      console.error("Project change failed", error);
      setFailure(`Couldn't change the project: ${failureText(error)}`);
    }
  };

  // Keeps the same array while index and order are unchanged. The focus hook's effect depends on
  // that identity and so doesn't run when just a menu opens.
  const projects = useMemo(
    () => listed(ProjectIndex.visibleProjects(index), sortOrder),
    [index, sortOrder],
  );
  // Called before the early return below, since React needs the same hooks in the same order on
  // every render.
  const grid = useFocusAfterDeletion(projects);
  if (projects.length === 0) {
    return <EmptyLibrary dataDirectory={dataDirectory} onNewProject={onNewProject} />;
  }
  // The banner stands outside the scrolling main element, so it's visible however far down the
  // changed card is.
  return (
    <>
      {failure && (
        <p role="alert" className={styles.banner}>
          {arrange(failure)}
        </p>
      )}
      <main tabIndex={-1} className={styles.library}>
        <h1 className={styles.heading}>{t("Projects")}</h1>
        <div ref={grid} className={styles.grid}>
          {projects.map((project) => (
            <ProjectCard
              key={project.id}
              project={project}
              hasFocus={project.id === props.leftId}
              onOpen={() => onOpen(project)}
              onMenu={(at) => setMenu({ project, at })}
            />
          ))}
        </div>
      </main>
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
    </>
  );
}

/** Starred projects first; within both parts the chosen order. */
function listed(projects: Project[], sortOrder: "creation" | "alphabetical"): Project[] {
  const sorted = sortOrder === "alphabetical" ? Project.sortedByName(projects) : projects;
  // Filtering keeps the order. Sorted by name, App 1 (starred), App 2, App 3 (starred), App 10
  // becomes App 1, App 3, App 2, App 10.
  return [
    ...sorted.filter((project) => project.isStarred),
    ...sorted.filter((project) => !project.isStarred),
  ];
}

/** The focus of a card that goes with its project passes to the card in its place. */
function useFocusAfterDeletion(projects: readonly Project[]): RefObject<HTMLDivElement | null> {
  const grid = useRef<HTMLDivElement>(null);
  // The list of the previous run. A ref, because updating it must not cause another render.
  const earlier = useRef(projects);
  // Runs once the card has left the page but before the next paint, so the focus moves without a
  // visible gap.
  useLayoutEffect(() => {
    // The first position where the lists differ. From A, B, C to A, C it's 1, where C now stands;
    // from A, B, C to A, B it's 2, where nothing stands.
    const gone = earlier.current.findIndex(({ id }, index) => id !== projects[index]?.id);
    const isFewer = projects.length < earlier.current.length;
    // Stored before the return below, so the next comparison starts from this list even if no
    // focus moves now.
    earlier.current = projects;
    // The browser falls back to the body when the focused element is removed. Any other active
    // element means the focus is in use elsewhere and stays put.
    if (!isFewer || document.activeElement !== document.body) return;
    // Relies on the grid holding exactly one child per project, in order. The minimum turns
    // position 2 of two remaining cards into 1, the last card; with no projects left nothing is
    // found.
    const next = grid.current?.children[Math.min(gone, projects.length - 1)];
    if (next instanceof HTMLElement) next.focus();
  }, [projects]);
  return grid;
}
