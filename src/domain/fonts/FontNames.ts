/** What is read of one face of a font file. */
export interface FontNames {
  /** The typographic family where the font has one. */
  readonly family?: string;
  readonly styleName?: string;
  readonly fullName?: string;
  readonly postScriptName?: string;
  readonly bold: boolean;
  readonly italic: boolean;
  /** The weight as a font face takes it: "400", or "100 900" for a variable font. */
  readonly weight: string;
  /** Empty unless the font varies in weight. */
  readonly instances: readonly FontInstance[];
}

/** One named style of a variable font. */
export interface FontInstance {
  readonly styleName: string;
  readonly displayName: string;
  readonly postScriptName?: string;
  readonly weight: number;
}
