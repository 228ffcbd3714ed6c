import { useEffect, useRef, useState } from "react";
import { BackgroundImageConfig } from "#domain/document/fills/BackgroundImageConfig.ts";
import type { BackgroundImageSource } from "#domain/document/fills/BackgroundImageConfig.ts";
import { ShowcaseExportConfig } from "#domain/export/ShowcaseExportConfig.ts";
import { pngFromImageFile } from "#page/lib/imageFiles.ts";
import { isSvgFile, svgFromFile } from "../svg/svgFiles.ts";
import { pickedBackground, type PickedBackground } from "./pickedBackground.ts";

interface ShowcaseSettings {
  readonly config: ShowcaseExportConfig;
  /** The picture that the config names by its transient key. */
  readonly background?: PickedBackground | undefined;
}

export type ShowcaseConfigEdit = (config: ShowcaseExportConfig) => ShowcaseExportConfig;

const PICKED = { fileName: ShowcaseExportConfig.TRANSIENT_BACKGROUND_KEY };

/** The settings of showcase sheets, which all projects share. Only `save` stores them. */
export function useShowcaseSettings() {
  const [settings, setSettings] = useState<ShowcaseSettings>(defaults);
  /** The settings as they were read; absent until then. */
  const [stored, setStored] = useState<ShowcaseSettings>();
  /** Counts what decides on the picture: one that is still being read is then out of date. */
  const choices = useRef(0);
  const { config, background } = settings;

  useEffect(() => {
    let isOpen = true;
    void readStored()
      .catch((error: unknown) => {
        console.error("The showcase settings couldn't be read", error);
        return undefined;
      })
      .then((read) => {
        if (!isOpen) return;
        if (read) setSettings(read);
        setStored(read ?? defaults());
      });
    return () => {
      isOpen = false;
    };
  }, []);
  // A decoded picture is drawn without its address.
  useEffect(() => () => URL.revokeObjectURL(background?.image.address ?? ""), [background]);

  const edit = (change: ShowcaseConfigEdit): void =>
    setSettings((current) => ({ ...current, config: change(current.config) }));

  /** A file that can't be used changes nothing. */
  async function pickBackground(file: File): Promise<void> {
    const choice = ++choices.current;
    const picked = await readBackground(file).catch(() => undefined);
    if (!picked || choice !== choices.current) return;
    const { source, background: picture } = picked;
    setSettings((current) => ({
      config: {
        ...current.config,
        backgroundStyle: "image",
        backgroundImageConfig: BackgroundImageConfig.withSource(
          current.config.backgroundImageConfig,
          source,
        ),
      },
      background: picture,
    }));
  }

  function removeBackground(): void {
    choices.current++;
    setSettings((current) => ({ config: withoutPicture(current.config) }));
  }

  function reset(): void {
    choices.current++;
    setSettings(defaults());
  }

  /** The export goes on beside it, and whether it succeeds or not. */
  function save(): void {
    const png = background === stored?.background ? undefined : (background?.png ?? null);
    host
      .saveShowcaseSettings(ShowcaseExportConfig.encode(config), png)
      .catch((error: unknown) => console.error("The showcase settings couldn't be saved", error));
  }

  return {
    config,
    background,
    isReady: stored !== undefined,
    edit,
    pickBackground,
    removeBackground,
    reset,
    save,
  };
}

function defaults(): ShowcaseSettings {
  return { config: ShowcaseExportConfig.make() };
}

async function readStored(): Promise<ShowcaseSettings | undefined> {
  const { config: text, background: png } = await host.loadShowcaseSettings();
  const config = text === null ? undefined : ShowcaseExportConfig.decode(text);
  if (config?.backgroundImageConfig.fileName !== PICKED.fileName) return config && { config };
  const background = png ? await pickedBackground(new Uint8Array(png)) : undefined;
  return background ? { config, background } : { config: withoutPicture(config) };
}

function withoutPicture(config: ShowcaseExportConfig): ShowcaseExportConfig {
  const backgroundImageConfig = BackgroundImageConfig.withoutImage(config.backgroundImageConfig);
  return { ...config, backgroundImageConfig };
}

interface BackgroundFile {
  readonly source: BackgroundImageSource;
  readonly background?: PickedBackground;
}

async function readBackground(file: File): Promise<BackgroundFile | undefined> {
  if (isSvgFile(file)) return { source: { svgContent: (await svgFromFile(file)).markup } };
  const { data } = await pngFromImageFile(file);
  const background = await pickedBackground(data);
  return background && { source: PICKED, background };
}
