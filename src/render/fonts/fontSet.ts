/** The faces that this thread draws with: workers have a set of their own. */
export const fontSet: FontFaceSet = (globalThis.document ?? globalThis).fonts;
