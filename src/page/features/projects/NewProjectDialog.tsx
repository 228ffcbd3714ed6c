import { type ReactElement, useRef, useState } from "react";
import { failureText } from "#domain/core/failureText.ts";
import type { Project } from "#domain/project/Project.ts";
import { ProjectIndex } from "#domain/project/ProjectIndex.ts";
import type { ProjectTemplate } from "#domain/project/ProjectTemplate.ts";
import { BlankProjectRowDraft } from "#domain/project/BlankProjectRowDraft.ts";
import { appSettings } from "#page/settings/appSettings.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { useAsync } from "#page/lib/useAsync.ts";
import { type LeaveQuestion, unfinishedWork } from "#page/lib/unfinishedWork.ts";
import { Button } from "#page/ui/Button.tsx";
import { ConfirmDialog } from "#page/ui/ConfirmDialog.tsx";
import { TextField } from "#page/ui/controls/TextField.tsx";
import { Modal } from "#page/ui/Modal.tsx";
import { BlankRows } from "./BlankRows.tsx";
import { createProject, type ProjectContent } from "./createProject.ts";
import { ModeCards, type NewProjectMode } from "./ModeCards.tsx";
import styles from "./NewProjectDialog.module.css";
import { TemplateGrid } from "./TemplateGrid.tsx";

interface NewProjectDialogProps {
  /** Saves the open project; false when that failed. */
  readonly saveOpenProject: () => Promise<boolean>;
  readonly showProject: (project: Project) => void;
  readonly onClose: () => void;
}

export function NewProjectDialog(props: NewProjectDialogProps): ReactElement {
  const choices = useAsync(loadChoices, []);
  return (
    <Modal label={t("New Project")} onDismiss={props.onClose} className={styles.dialog}>
      {choices.state === "failed" && (
        <p className={styles.failure}>{t("Couldn't read templates: ") + choices.message}</p>
      )}
      {choices.state === "loaded" && <NewProjectForm {...props} {...choices.value} />}
    </Modal>
  );
}

interface Choices {
  readonly templates: readonly ProjectTemplate[];
  readonly projectCount: number;
}

async function loadChoices(): Promise<Choices> {
  const [templates, stored] = await Promise.all([host.listTemplates(), host.readProjectIndex()]);
  const projectCount = ProjectIndex.visibleProjects(ProjectIndex.fromFile(stored)).length;
  return { templates, projectCount };
}

function NewProjectForm(props: NewProjectDialogProps & Choices): ReactElement {
  const { templates, projectCount, onClose } = props;
  const suggestedName = `Project ${projectCount + 1}`;
  const [name, setName] = useState(suggestedName);
  const [mode, setMode] = useState<NewProjectMode>("template");
  const [templateId, setTemplateId] = useState(templates[0]?.id);
  const [drafts, setDrafts] = useState(() =>
    BlankProjectRowDraft.initial(appSettings.getState().defaultTemplateCount),
  );
  const [busy, setBusy] = useState(false);
  const [failure, setFailure] = useState<string>();
  const [leaving, setLeaving] = useState<{ question: LeaveQuestion; content: ProjectContent }>();
  // Set at once: two quick presses of Enter come before the next display.
  const creating = useRef(false);

  const create = async (content: ProjectContent) => {
    if (creating.current) return;
    creating.current = true;
    setBusy(true);
    setFailure(undefined);
    try {
      if (await props.saveOpenProject()) {
        const project = await createProject(name.trim() || suggestedName, content);
        onClose();
        props.showProject(project);
        return;
      }
      setFailure("The open project couldn't be saved, so nothing was created.");
    } catch (error) {
      console.error("Failed to create project", error);
      setFailure(`Failed to create the project: ${failureText(error)}`);
    }
    creating.current = false;
    setBusy(false);
  };
  const content: ProjectContent | undefined =
    mode === "blank" ? { drafts } : templateId === undefined ? undefined : { templateId };
  /** Asks first when the open project has something to lose. */
  const askToCreate = (chosen: ProjectContent) => {
    const question = unfinishedWork();
    if (question) setLeaving({ question, content: chosen });
    else void create(chosen);
  };
  const createChosen = () => {
    if (content) askToCreate(content);
  };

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
            onChange={setName}
            onEnter={createChosen}
          />
        </label>
        <ModeCards mode={mode} onChange={setMode} />
      </div>
      <div className={styles.content}>
        {mode === "template" ? (
          <TemplateGrid
            templates={templates}
            selectedId={templateId}
            onSelect={setTemplateId}
            onCreate={(id) => askToCreate({ templateId: id })}
          />
        ) : (
          <BlankRows drafts={drafts} onChange={setDrafts} />
        )}
      </div>
      {failure && (
        <p role="alert" className={styles.failure}>
          {failure}
        </p>
      )}
      <footer className={styles.footer}>
        <Button size="large" onClick={onClose}>
          {t("Cancel")}
        </Button>
        <Button size="large" look="primary" disabled={busy || !content} onClick={createChosen}>
          {mode === "blank" ? t("Create Blank Project") : t("Create from Template")}
        </Button>
      </footer>
      {leaving && (
        <ConfirmDialog
          {...leaving.question}
          onConfirm={() => void create(leaving.content)}
          onClose={() => setLeaving(undefined)}
        />
      )}
    </>
  );
}
