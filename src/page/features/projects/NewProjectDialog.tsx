/*
 * Asks for a name and a starting point for a new project and passes both to the creation hook. The
 * outer dialog loads the templates and the project count and owns the draft of what the user has
 * picked; the form is mounted only once both are loaded. The form holds no state of its own: an
 * edit goes up as a partial draft, is merged there and comes back as props. What the user hasn't
 * touched is worked out on each render from the loaded choices.
 */
import { type ReactElement, useState } from "react";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import type { ProjectTemplate } from "#domain/project/ProjectTemplate.ts";
import { BlankProjectRowDraft } from "#domain/project/BlankProjectRowDraft.ts";
import { appSettings } from "#page/settings/appSettings.ts";
import { arrange, t } from "#page/lib/interfaceLanguage.ts";
import { useAsync } from "#page/lib/useAsync.ts";
import { Button } from "#page/ui/Button.tsx";
import { TextField } from "#page/ui/controls/TextField.tsx";
import { Modal } from "#page/ui/Modal.tsx";
import { BlankRows } from "./BlankRows.tsx";
import type { ProjectContent } from "./createProject.ts";
import { ModeCards, type NewProjectMode } from "./ModeCards.tsx";
import styles from "./NewProjectDialog.module.css";
import { TemplateGrid } from "./TemplateGrid.tsx";
import {
  type CreationProps,
  type ProjectCreation,
  useProjectCreation,
} from "./useProjectCreation.tsx";

export function NewProjectDialog(props: CreationProps): ReactElement {
  const choices = useAsync(loadChoices, []);
  const creation = useProjectCreation(props);
  // The initialiser runs once, so a default count that changes while the dialog is open leaves the
  // rows alone. The name and the template start out absent, which lets the form tell "not chosen"
  // from "chosen".
  const [draft, setDraft] = useState<ProjectDraft>(() => ({
    mode: "template",
    rows: BlankProjectRowDraft.initial(appSettings.getState().defaultTemplateCount),
  }));
  return (
    <Modal label={t("New Project")} onDismiss={props.onClose} className={styles.dialog}>
      {choices.state === "failed" && (
        <p className={styles.failure}>{t("Couldn't read templates: ") + choices.message}</p>
      )}
      {choices.state === "loaded" && (
        <NewProjectForm
          {...choices.value}
          draft={draft}
          onEdit={(fields) => setDraft((before) => ({ ...before, ...fields }))}
          creation={creation}
          onClose={props.onClose}
        />
      )}
    </Modal>
  );
}

/** What the user has chosen so far; the name and the template as suggested until then. */
interface ProjectDraft {
  /**
   * Undefined until the user types. A cleared field is an empty string, not undefined, so the
   * suggestion doesn't jump back in while someone is retyping.
   */
  readonly name?: string;
  readonly mode: NewProjectMode;
  readonly templateId?: string;
  readonly rows: readonly BlankProjectRowDraft[];
}

interface Choices {
  readonly templates: readonly ProjectTemplate[];
  readonly projectCount: number;
}

/**
 * Both reads run at once, and if either fails the whole load fails, so the form never sees
 * templates without a count.
 */
async function loadChoices(): Promise<Choices> {
  const [templates, stored] = await Promise.all([host.listTemplates(), host.readProjectIndex()]);
  const projectCount = ProjectIndex.visibleProjects(ProjectIndex.fromFile(stored)).length;
  return { templates, projectCount };
}

interface NewProjectFormProps extends Choices {
  readonly draft: ProjectDraft;
  readonly onEdit: (fields: Partial<ProjectDraft>) => void;
  readonly creation: ProjectCreation;
  readonly onClose: () => void;
}

function NewProjectForm(props: NewProjectFormProps): ReactElement {
  const { templates, projectCount, draft, onEdit, creation, onClose } = props;
  // Falls back to the first template, so one is selected from the start; with an empty list the id
  // stays undefined.
  const { mode, rows, templateId = templates[0]?.id } = draft;
  const suggestedName = `Project ${projectCount + 1}`;
  const { name = suggestedName } = draft;
  // With three visible projects the suggestion is "Project 4": a name of "  Shop " is created as
  // "Shop", and one of spaces alone as "Project 4".
  const create = (content: ProjectContent) =>
    creation.create(name.trim() || suggestedName, content);
  // Undefined only in template mode with no template to use. Blank mode has content whatever its
  // rows are.
  const content: ProjectContent | undefined =
    mode === "blank" ? { drafts: rows } : templateId === undefined ? undefined : { templateId };
  // Enter in the name field comes here without passing the button, so the button's disabled state
  // can't stand in for this check.
  const createChosen = () => {
    if (content) create(content);
  };

  // A double click in the grid creates from the id it brings along instead of reading the draft,
  // so it doesn't depend on the selection having been rendered first.
  return (
    <>
      <div className={styles.head}>
        <label className={styles.name}>
          <span className={styles.caption}>{t("Name")}</span>
          <TextField
            label={t("Project name")}
            placeholder={t("Project name")}
            value={name}
            selectOnOpen
            onChange={(text) => onEdit({ name: text })}
            onEnter={createChosen}
          />
        </label>
        <ModeCards mode={mode} onChange={(chosen) => onEdit({ mode: chosen })} />
      </div>
      <div className={styles.content}>
        {mode === "template" ? (
          <TemplateGrid
            templates={templates}
            selectedId={templateId}
            onSelect={(id) => onEdit({ templateId: id })}
            onCreate={(id) => create({ templateId: id })}
          />
        ) : (
          <BlankRows drafts={rows} onChange={(drafts) => onEdit({ rows: drafts })} />
        )}
      </div>
      {creation.failure && (
        <p role="alert" className={styles.failure}>
          {arrange(creation.failure)}
        </p>
      )}
      <footer className={styles.footer}>
        <Button size="large" onClick={onClose}>
          {t("Cancel")}
        </Button>
        <Button
          size="large"
          look="primary"
          disabled={creation.busy || !content}
          onClick={createChosen}
        >
          {mode === "blank" ? t("Create Blank Project") : t("Create from Template")}
        </Button>
      </footer>
      {creation.question}
    </>
  );
}
