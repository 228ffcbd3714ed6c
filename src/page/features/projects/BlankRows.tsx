/*
 * Shows the editable list of rows for a blank project. The list itself belongs to the parent:
 * every edit builds a new array of drafts and hands it to onChange, and the cards are drawn again
 * from the drafts that come back. BlankRows decides on order and number, while a RowCard changes
 * only its own draft and reports it upwards without knowing its position.
 */
import { type ReactElement, useRef } from "react";
import { flushSync } from "react-dom";
import { DeviceFrameCatalog } from "#domain/deviceFrames/DeviceFrameCatalog.ts";
import { DISPLAY_CATEGORIES } from "#domain/document/rows/DisplayCategory.ts";
import { parseSizeString, ScreenshotSize } from "#domain/document/rows/ScreenshotSize.ts";
import { BlankProjectRowDraft } from "#domain/project/BlankProjectRowDraft.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { appSettings } from "#page/settings/appSettings.ts";
import { IconButton } from "#page/ui/controls/IconButton.tsx";
import { Select, type SelectSection } from "#page/ui/controls/Select.tsx";
import { Tip } from "#page/ui/Tip.tsx";
import { defaultDeviceSummary, DevicePicker } from "../devices/DevicePicker.tsx";
import styles from "./BlankRows.module.css";

interface BlankRowsProps {
  readonly drafts: readonly BlankProjectRowDraft[];
  readonly onChange: (drafts: BlankProjectRowDraft[]) => void;
}

/** The rows of a blank project, laid out before the project exists. */
export function BlankRows({ drafts, onChange }: BlankRowsProps): ReactElement {
  // Closes off both ways to gain a row, adding and duplicating. The lower bound is kept
  // separately: a card can be deleted only while more than one is left.
  const isFull = drafts.length >= BlankProjectRowDraft.MAX_ROWS;
  const list = useRef<HTMLDivElement>(null);
  const addRow = () => {
    const { defaultTemplateCount } = appSettings.getState();
    const added = BlankProjectRowDraft.make("iphone", defaultTemplateCount);
    // The new card must be in the page before the next line looks for it. Without flushSync the
    // update could still be pending, and lastElementChild would be the card that was last before.
    flushSync(() => onChange([...drafts, added]));
    list.current?.lastElementChild?.scrollIntoView({ block: "nearest" });
  };
  return (
    <>
      <div className={styles.head}>
        <h2 className={styles.heading}>{t("Rows")}</h2>
        <IconButton label={t("Add Row")} icon="plus" disabled={isFull} onClick={addRow} />
      </div>
      <div ref={list} className={styles.rows}>
        {drafts.map((draft, index) => (
          <RowCard
            key={draft.id}
            draft={draft}
            canDuplicate={!isFull}
            canDelete={drafts.length > 1}
            onChange={(changed) => onChange(drafts.with(index, changed))}
            onDuplicate={() =>
              onChange(drafts.toSpliced(index + 1, 0, BlankProjectRowDraft.duplicated(draft)))
            }
            onDelete={() => onChange(drafts.toSpliced(index, 1))}
          />
        ))}
      </div>
    </>
  );
}

/**
 * The callbacks carry no index, because the parent binds each of them to the card's place in the
 * list. The two flags depend on the length of the whole list, which a card can't see.
 */
interface RowCardProps {
  readonly draft: BlankProjectRowDraft;
  readonly canDuplicate: boolean;
  readonly canDelete: boolean;
  readonly onChange: (draft: BlankProjectRowDraft) => void;
  readonly onDuplicate: () => void;
  readonly onDelete: () => void;
}

/**
 * The values stay numbers and only the labels are text, so a choice can go into templateCount
 * without parsing.
 */
const COUNTS = BlankProjectRowDraft.TEMPLATE_COUNTS.map((count) => ({
  value: count,
  label: String(count),
}));

/**
 * Changes of size and device go through BlankProjectRowDraft, which returns the whole draft to
 * pass on; only the number of screenshots is replaced directly.
 */
function RowCard({ draft, onChange, ...props }: RowCardProps): ReactElement {
  const frame = DeviceFrameCatalog.frame(draft.deviceFrameId);
  return (
    <div className={styles.row}>
      <Select
        label={t("Size")}
        width={290}
        value={draft.sizePreset}
        options={sizeChoices(draft.sizePreset)}
        onChange={(size) => onChange(BlankProjectRowDraft.withSizePreset(draft, size))}
      />
      <Tip label={t("Screenshots per row")}>
        <span>
          <Select
            label={t("Screenshots per row")}
            width={56}
            value={draft.templateCount}
            options={COUNTS}
            onChange={(templateCount) => onChange({ ...draft, templateCount })}
          />
        </span>
      </Tip>
      <div className={styles.device}>
        <DevicePicker
          {...defaultDeviceSummary(draft.deviceCategory, frame)}
          title={t("Device")}
          placement="below"
          selectedCategory={draft.deviceCategory}
          selectedFrameId={draft.deviceFrameId}
          preferredFrames
          onNone={() => onChange(BlankProjectRowDraft.withNoDevice(draft))}
          onPick={(choice) =>
            onChange(
              "frame" in choice
                ? BlankProjectRowDraft.withFrame(draft, choice.frame)
                : BlankProjectRowDraft.withCategory(draft, choice.category),
            )
          }
        />
      </div>
      <IconButton
        label={t("Duplicate row")}
        icon="duplicate"
        disabled={!props.canDuplicate}
        onClick={props.onDuplicate}
      />
      <IconButton
        label={t("Delete row")}
        icon="trash"
        destructive
        disabled={!props.canDelete}
        onClick={props.onDelete}
      />
    </div>
  );
}

/**
 * Built once when the module loads and shared by all cards. The value is the tag of a size, the
 * same kind of text that a draft's sizePreset is compared with.
 */
const SIZES: readonly SelectSection<string>[] = DISPLAY_CATEGORIES.map((category) => ({
  title: category.name,
  options: category.sizes.map((size) => ({
    value: ScreenshotSize.tag(size),
    label: ScreenshotSize.compactLabel(size),
  })),
}));

/** The sizes by display; one that no display has stands first. */
function sizeChoices(current: string): readonly SelectSection<string>[] {
  // The comparison is between texts, so a size counts as listed only if its tag is spelled exactly
  // like the draft's preset.
  const isListed = SIZES.some(({ options }) => options.some(({ value }) => value === current));
  const size = parseSizeString(current);
  // A preset that can't be parsed has no size to make a label from, so the plain list is returned
  // without an entry for it.
  if (isListed || !size) return SIZES;
  const custom = { value: current, label: ScreenshotSize.label(size) };
  return [{ title: t("Custom"), options: [custom] }, ...SIZES];
}
