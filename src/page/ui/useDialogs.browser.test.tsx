import { type ReactElement, useState } from "react";
import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { render } from "vitest-browser-react";
import "./base.css";
import { Menu } from "./menus/Menu.tsx";
import { TextMenuItem } from "./menus/MenuItems.tsx";
import { Modal } from "./Modal.tsx";
import { type DialogBaseProps, useDialogs } from "./useDialogs.tsx";

interface QuestionProps extends DialogBaseProps {
  readonly project: string;
  readonly text: string;
  readonly onYes: () => void;
}

const Question = ({ project, text, onYes, onClose }: QuestionProps) => {
  const [reason, setReason] = useState("");
  return (
    <Modal label={`${text} ${project}?`} onDismiss={onClose}>
      <input
        aria-label="Reason"
        value={reason}
        onChange={(event) => setReason(event.target.value)}
      />
      <button
        onClick={() => {
          onYes();
          onClose();
        }}
      >
        Yes
      </button>
    </Modal>
  );
};
const Answer = ({ onClose }: DialogBaseProps) => (
  <Modal label="Done" onDismiss={onClose}>
    <p>It is gone.</p>
  </Modal>
);

const Faulty = (_: DialogBaseProps): ReactElement => {
  throw new Error("A fault");
};

function Page(): ReactElement {
  const [{ openDialog }, dialog] = useDialogs({ project: "Trips" });
  const ask = () => openDialog(Question, { text: "Delete", onYes: () => openDialog(Answer) });
  return (
    <>
      <button onClick={ask}>Ask</button>
      <button onClick={() => openDialog(Answer)}>Answer</button>
      <button onClick={() => openDialog(Faulty)}>Fail</button>
      {dialog}
    </>
  );
}

test("a dialog gets its own props and the shared ones, and may open another as it closes", async () => {
  const screen = await render(<Page />);
  await screen.getByRole("button", { name: "Ask" }).click();
  const question = screen.getByRole("dialog", { name: "Delete Trips?" });
  await question.getByRole("button", { name: "Yes" }).click();
  await expect.element(screen.getByRole("dialog", { name: "Done" })).toHaveFocus();
  await expect.element(question).not.toBeInTheDocument();
  await userEvent.keyboard("{Escape}");
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
});

test("a dialog opens above another, and Escape closes one at a time", async () => {
  const screen = await render(<Page />);
  const answer = screen.getByRole("button", { name: "Answer" }).element();
  await screen.getByRole("button", { name: "Ask" }).click();
  (screen.getByRole("button", { name: "Yes" }).element() as HTMLElement).focus();
  // This clicks as a menu command does, which works above any dialog.
  (answer as HTMLElement).click();
  const top = screen.getByRole("dialog", { name: "Done" });
  const below = screen.getByRole("dialog", { name: "Delete Trips?", includeHidden: true });
  // A dialog hears the keys once it has the focus.
  await expect.element(top).toHaveFocus();
  await userEvent.keyboard("{Escape}");
  await expect.element(top).not.toBeInTheDocument();
  await expect.element(below).toBeVisible();
  await expect.element(screen.getByRole("button", { name: "Yes" })).toHaveFocus();
  await userEvent.keyboard("{Escape}");
  await expect.element(below).not.toBeInTheDocument();
});

test("a dialog that is asked for again comes above the others, as it was left", async () => {
  const screen = await render(<Page />);
  const pressBelow = (name: string) =>
    (screen.getByRole("button", { name, includeHidden: true }).element() as HTMLElement).click();
  pressBelow("Ask");
  const question = screen.getByRole("dialog", { name: "Delete Trips?" });
  await screen.getByRole("textbox", { name: "Reason" }).fill("Old");
  pressBelow("Answer");
  const answer = screen.getByRole("dialog", { name: "Done" });
  await expect.element(answer).toBeVisible();
  await expect.element(question).not.toBeInTheDocument();
  for (let time = 0; time < 2; time += 1) pressBelow("Ask");
  await expect.element(question).toBeVisible();
  await expect.element(answer).not.toBeInTheDocument();
  const reason = screen.getByRole("textbox", { name: "Reason" });
  await expect.element(reason).toHaveFocus();
  await expect.element(reason).toHaveValue("Old");
  const { x, y } = reason.element().getBoundingClientRect();
  expect(document.elementFromPoint(x + 5, y + 5)).toBe(reason.element());
  await userEvent.keyboard("{Escape}");
  await expect.element(answer).toBeVisible();
  await userEvent.keyboard("{Escape}");
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
});

test("a dialog that a key opens covers an open menu", async () => {
  const screen = await render(
    <>
      <Page />
      <Menu label="Sizes" trigger={<button>Sizes</button>}>
        <TextMenuItem onClick={() => {}}>Small</TextMenuItem>
      </Menu>
    </>,
  );
  const answer = screen.getByRole("button", { name: "Answer" }).element();
  await screen.getByRole("button", { name: "Sizes" }).click();
  const entry = screen.getByRole("menuitem", { name: "Small", includeHidden: true });
  await expect.element(entry).toBeInTheDocument();
  const { x, y } = entry.element().getBoundingClientRect();
  const isOnTop = () => entry.element().contains(document.elementFromPoint(x + 5, y + 5));
  await expect.poll(isOnTop).toBe(true);
  (answer as HTMLElement).click();
  await expect.element(screen.getByRole("dialog", { name: "Done" })).toBeVisible();
  expect(isOnTop()).toBe(false);
});

test("a dialog that fails closes, and the page stands", async () => {
  const error = vi.spyOn(console, "error").mockImplementation(() => {});
  const screen = await render(<Page />);
  await screen.getByRole("button", { name: "Fail" }).click();
  expect(error).toHaveBeenCalled();
  await screen.getByRole("button", { name: "Answer" }).click();
  await expect.element(screen.getByRole("dialog", { name: "Done" })).toBeVisible();
});
