export const SHAPE_TYPES = [
  "rectangle",
  "circle",
  "star",
  "text",
  "image",
  "device",
  "svg",
] as const;
export type ShapeType = (typeof SHAPE_TYPES)[number];

/** English texts, translated for display. */
export const SHAPE_LABELS: Readonly<Record<ShapeType, string>> = {
  rectangle: "Rectangle",
  circle: "Circle",
  star: "Star",
  text: "Text",
  image: "Image",
  device: "Device",
  svg: "SVG",
};

export const SHAPE_PLURAL_LABELS: Readonly<Record<ShapeType, string>> = {
  rectangle: "Rectangles",
  circle: "Circles",
  star: "Stars",
  text: "Text",
  image: "Images",
  device: "Devices",
  svg: "SVGs",
};

/** The groups of shapes in the insert menus. */
export const SHAPE_MENU_TYPES = ["rectangle", "circle", "star"] as const;

/** Inserted directly; artwork is made through its dialog. */
export const OTHER_DEFAULT_SHAPE_TYPES = ["text", "image", "device"] as const;
