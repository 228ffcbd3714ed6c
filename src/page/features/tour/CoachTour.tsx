import { Popover } from "@base-ui/react/popover";
import { type KeyboardEvent, type ReactElement, useEffect, useRef, useState } from "react";
import { useStore } from "zustand";
import { useOwnPresses } from "#page/lib/presses.ts";
import { inSense, t } from "#page/lib/interfaceLanguage.ts";
import { partInView } from "#page/lib/partInView.ts";
import { Button } from "#page/ui/Button.tsx";
import { Icon } from "#page/ui/Icon.tsx";
import { modalOpen } from "#page/ui/keyboardOwnership.ts";
import { INSIDE_PAGE } from "#page/ui/menus/insidePage.ts";
import styles from "./CoachTour.module.css";
import { coachStore, endEditorTour, startEditorTour } from "./coachStore.ts";
import { COPY, OnboardingCoach, type TourStep } from "./OnboardingCoach.ts";

const DISTANCE = 10;
const MARGIN = 16;
/** How far down a tall canvas the first step points at most. */
const CANVAS_POINT = 200;

interface CoachTourProps {
  readonly selectRow: (rowId: string | undefined) => void;
  /** Opens the inspector with the settings of a row. */
  readonly showRowSettings: () => void;
}

/** Leads a new user around the editor, one popover after another. It blocks nothing. */
export function CoachTour({ selectRow, showRowSettings }: CoachTourProps): ReactElement | null {
  const { prepared, pending, step } = useStore(coachStore);
  const [canvas, setCanvas] = useState<Element>();
  const isDue = prepared && pending;
  useEffect(() => {
    if (!isDue) return undefined;
    return watchForCanvas((found) => {
      setCanvas(found);
      selectRow(found.closest<HTMLElement>("[data-row-id]")?.dataset["rowId"]);
      startEditorTour();
    });
  }, [isDue, selectRow]);
  useEffect(() => {
    if (step === "inspector") showRowSettings();
  }, [step, showRowSettings]);
  useEffect(() => endEditorTour, []);

  if (!step) return null;
  return <TourPopover key={step} step={step} canvas={canvas} />;
}

interface TourPopoverProps {
  readonly step: TourStep;
  readonly canvas: Element | undefined;
}

function TourPopover({ step, canvas }: TourPopoverProps): ReactElement {
  const forward = useRef<HTMLButtonElement>(null);
  useOwnPresses();
  const { title, message, icon } = COPY[step];
  const previous = OnboardingCoach.previous(step);
  const next = OnboardingCoach.next(step);
  const position = OnboardingCoach.steps.indexOf(step) + 1;
  const go = (to: TourStep | undefined) => () => coachStore.setState({ step: to });
  return (
    <Popover.Root open onOpenChange={(open) => open || endEditorTour()}>
      <Popover.Portal>
        <Popover.Positioner
          className={styles.positioner}
          anchor={{ getBoundingClientRect: () => anchorRect(step, canvas) }}
          side={step === "inspector" ? "inline-start" : "bottom"}
          sideOffset={DISTANCE}
          {...INSIDE_PAGE}
          collisionPadding={MARGIN}
        >
          <Popover.Popup
            data-takes-keys
            aria-label={t("Editor tour")}
            className={styles.popup}
            initialFocus={forward}
            finalFocus={false}
            onKeyDown={keepTab}
          >
            <div className={styles.top}>
              <span className={styles.badge} data-step={step}>
                <Icon name={icon} size={18} />
              </span>
              <span
                role="img"
                // English in every interface language.
                aria-label={`Step ${position} of ${OnboardingCoach.steps.length}`}
                className={styles.dots}
              >
                {OnboardingCoach.steps.map((each) => (
                  <i key={each} data-current={each === step || undefined} />
                ))}
              </span>
            </div>
            <h2 className={styles.title}>{title}</h2>
            <p className={styles.message}>{message}</p>
            <div className={styles.buttons}>
              {previous && <Button onClick={go(previous)}>{t("Back")}</Button>}
              <Button ref={forward} look="primary" onClick={go(next)}>
                {next ? inSense("Next", "step") : t("Done")}
              </Button>
            </div>
          </Popover.Popup>
        </Popover.Positioner>
      </Popover.Portal>
    </Popover.Root>
  );
}

/** Without a button that has opened it, the popover would leave the focus on its unseen edge. */
function keepTab(event: KeyboardEvent<HTMLElement>): void {
  if (event.key !== "Tab") return;
  event.preventDefault();
  const buttons = [...event.currentTarget.querySelectorAll("button")];
  buttons.find((button) => button !== document.activeElement)?.focus();
}

function anchorRect(step: TourStep, canvas: Element | undefined): DOMRect {
  if (step === "canvas") {
    const box = canvas && partInView(canvas);
    if (!box) return fallback();
    const down = Math.min(box.height / 2, CANVAS_POINT);
    return new DOMRect(box.left + box.width / 2, box.top + down, 0, 0);
  }
  return document.querySelector(`[data-tour="${step}"]`)?.getBoundingClientRect() ?? fallback();
}

const fallback = (): DOMRect => new DOMRect(innerWidth / 2, 80, 0, 0);

/** Waits until the first screenshot in view is drawn. Returns what ends that. */
function watchForCanvas(found: (canvas: Element) => void): () => void {
  const look = (): void => {
    if (modalOpen()) return;
    const canvas = [...document.querySelectorAll("[data-row-id] canvas")].find(partInView);
    if (canvas?.matches("[data-rendered]")) found(canvas);
  };
  const frame = requestAnimationFrame(look);
  const changes = new MutationObserver(look);
  const attributeFilter = ["data-rendered"];
  changes.observe(document.body, { childList: true, subtree: true, attributeFilter });
  addEventListener("scroll", look, true);
  return () => {
    cancelAnimationFrame(frame);
    changes.disconnect();
    removeEventListener("scroll", look, true);
  };
}
