import { type ComponentProps, type ReactElement, useRef } from "react";
import { IMAGE_FILE_TYPES } from "./imageFiles.ts";

interface FilePicker {
  /** The hidden input, placed by the caller in its screen. */
  readonly input: ReactElement;
  /** Shows the system's dialog. */
  readonly open: () => void;
}

function useHiddenFileInput(
  label: string,
  onPick: (files: File[]) => void,
  attributes: ComponentProps<"input"> = {},
): FilePicker {
  const element = useRef<HTMLInputElement>(null);
  const input = (
    <input
      {...attributes}
      ref={element}
      type="file"
      hidden
      aria-label={label}
      onChange={({ currentTarget }) => {
        const files = Array.from(currentTarget.files ?? []);
        // Cleared, so that picking the same file again is reported again.
        currentTarget.value = "";
        if (files.length > 0) onPick(files);
      }}
    />
  );
  return { input, open: () => element.current?.click() };
}

/** A picker of a single file, of a picture when no other types are named. */
export function useFilePicker(
  label: string,
  onPick: (file: File) => void,
  accept = IMAGE_FILE_TYPES,
): FilePicker {
  return useHiddenFileInput(label, ([file]) => file && onPick(file), { accept });
}

/** Every file beneath the chosen folder, with its path in `webkitRelativePath`. */
export function useFolderPicker(label: string, onPick: (files: File[]) => void): FilePicker {
  return useHiddenFileInput(label, onPick, { webkitdirectory: "" });
}
