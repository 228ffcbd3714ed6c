/*
 * Shows the templates in titled sections, as cards that can be selected or used at once. The
 * selection belongs to the parent: a click reports an id, and the id that comes back marks the
 * pressed card. A double click asks for a project from that card right away.
 */
import type { ReactElement } from "react";
import { ProjectTemplate } from "#domain/project/ProjectTemplate.ts";
import { templatePreviewUrl } from "#shared/resourceUrls.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { isOwnDoubleClick } from "#page/lib/presses.ts";
import styles from "./TemplateGrid.module.css";

interface TemplateGridProps {
  readonly templates: readonly ProjectTemplate[];
  /**
   * A single id is compared with the cards of all sections, so choosing in one section clears the
   * choice in another.
   */
  readonly selectedId: string | undefined;
  readonly onSelect: (templateId: string) => void;
  readonly onCreate: (templateId: string) => void;
}

export function TemplateGrid(props: TemplateGridProps): ReactElement {
  // The parent has no template to fall back on in this case either, which leaves its create button
  // disabled.
  if (props.templates.length === 0) {
    return <p className={styles.none}>{t("No Templates Available")}</p>;
  }
  return (
    <>
      <h2 className={styles.heading}>{t("Choose a template")}</h2>
      <div className={styles.grid}>
        {ProjectTemplate.sections(props.templates).map((section) => (
          <section key={section.title} className={styles.section}>
            <h3 className={styles.title}>{section.title}</h3>
            {section.templates.map((template) => (
              <TemplateCard
                key={template.id}
                template={template}
                selected={template.id === props.selectedId}
                onSelect={() => props.onSelect(template.id)}
                onCreate={() => props.onCreate(template.id)}
              />
            ))}
          </section>
        ))}
      </div>
    </>
  );
}

interface TemplateCardProps {
  readonly template: ProjectTemplate;
  readonly selected: boolean;
  readonly onSelect: () => void;
  readonly onCreate: () => void;
}

function TemplateCard({ template, selected, onSelect, onCreate }: TemplateCardProps): ReactElement {
  // May be missing; the visible note is then left out.
  const note = ProjectTemplate.deviceNote(template);
  // The label replaces the button's content as its accessible name, so the note is repeated as a
  // description. The picture's empty alt text marks it as decoration.
  return (
    <button
      type="button"
      aria-label={template.name}
      aria-description={note}
      aria-pressed={selected}
      className={styles.card}
      onClick={onSelect}
      onDoubleClick={(event) => {
        // The browser sends two clicks before the double click, so onSelect has already run twice
        // by now and must bear repeating.
        if (isOwnDoubleClick(event)) onCreate();
      }}
    >
      <img
        src={templatePreviewUrl(template.id)}
        alt=""
        loading="lazy"
        draggable={false}
        className={styles.preview}
      />
      <span className={styles.caption}>
        <span className={styles.name}>{template.name}</span>
        {note && <span className={styles.note}>{note}</span>}
      </span>
    </button>
  );
}
