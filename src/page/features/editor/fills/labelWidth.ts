/** The width of the labels before the fill editor's controls, as the kit's sliders have them. */
export const LABEL_WIDTH = 60;
