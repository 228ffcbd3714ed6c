/*
 * Maps the application's own icon names to pictures and renders one by its name. The names come
 * from two tables, one of lucide-react glyphs and one of bare SVG shapes, and the component asks
 * the second first. Size, rotation and `aria-hidden` apply to both kinds, so a caller needn't know
 * which table a name is from. Mirroring reaches the glyphs alone.
 */
import {
  AlignCenter,
  AlignCenterHorizontal,
  AlignCenterVertical,
  AlignEndHorizontal,
  AlignEndVertical,
  AlignHorizontalDistributeCenter,
  AlignLeft,
  AlignRight,
  AlignStartHorizontal,
  AlignStartVertical,
  AlignVerticalDistributeCenter,
  ArrowDownToLine,
  ArrowLeftRight,
  ArrowUp,
  ArrowUpToLine,
  Bold,
  Box,
  BringToFront,
  Check,
  ChevronDown,
  ChevronLeft,
  ChevronRight,
  Circle,
  CircleArrowDown,
  CircleEllipsis,
  CircleMinus,
  CloudUpload,
  Code,
  Columns3,
  Copy,
  Crop,
  Crown,
  Eraser,
  Eye,
  Folder,
  FoldVertical,
  Globe,
  Grid3x3,
  History,
  Image,
  Info,
  Italic,
  KeyRound,
  Keyboard,
  Laptop,
  Layers,
  type LucideIcon,
  Mail,
  Minus,
  MousePointer2,
  Paintbrush,
  PanelRight,
  Pencil,
  Plus,
  RectangleHorizontal,
  RectangleVertical,
  RotateCcw,
  SendToBack,
  Settings,
  Shapes,
  Smartphone,
  Sparkles,
  Square,
  SquareDashed,
  Star,
  Strikethrough,
  Tablet,
  Trash2,
  TriangleAlert,
  Type,
  Underline,
  Watch,
  X,
  ZoomIn,
  ZoomOut,
} from "lucide-react";
import type { ReactElement } from "react";

/** What an icon stands for in this application, and the glyph that shows it. */
const GLYPHS = {
  rectangle: Square,
  circle: Circle,
  star: Star,
  text: Type,
  image: Image,
  device: Smartphone,
  svg: Code,
  shapes: Shapes,
  plus: Plus,
  minus: Minus,

  front: BringToFront,
  back: SendToBack,
  duplicate: Copy,
  trash: Trash2,
  alignShapesLeft: AlignStartVertical,
  alignShapesCenter: AlignCenterVertical,
  alignShapesRight: AlignEndVertical,
  alignShapesTop: AlignStartHorizontal,
  alignShapesMiddle: AlignCenterHorizontal,
  alignShapesBottom: AlignEndHorizontal,
  distributeHorizontally: AlignHorizontalDistributeCenter,
  distributeVertically: AlignVerticalDistributeCenter,
  pointer: MousePointer2,

  alignLeft: AlignLeft,
  alignCenter: AlignCenter,
  alignRight: AlignRight,
  alignTop: ArrowUpToLine,
  alignMiddle: FoldVertical,
  alignBottom: ArrowDownToLine,
  bold: Bold,
  italic: Italic,
  underline: Underline,
  strikethrough: Strikethrough,
  eraser: Eraser,

  phone: Smartphone,
  tablet: Tablet,
  laptop: Laptop,
  watch: Watch,
  dashedRect: SquareDashed,
  portrait: RectangleVertical,
  landscape: RectangleHorizontal,
  cube: Box,

  paintbrush: Paintbrush,
  crop: Crop,
  removeStop: CircleMinus,
  reverse: ArrowLeftRight,

  chevronLeft: ChevronLeft,
  chevronRight: ChevronRight,
  chevronDown: ChevronDown,
  arrowUp: ArrowUp,
  zoomIn: ZoomIn,
  zoomOut: ZoomOut,
  eye: Eye,
  pencil: Pencil,
  inspector: PanelRight,
  borders: Grid3x3,
  rows: Layers,
  template: Columns3,
  ellipsis: CircleEllipsis,

  close: X,
  reset: RotateCcw,
  warning: TriangleAlert,
  check: Check,
  info: Info,
  history: History,
  download: CircleArrowDown,
  upload: CloudUpload,
  folder: Folder,
  key: KeyRound,
  keyboard: Keyboard,
  mail: Mail,
  sparkles: Sparkles,
  globe: Globe,
  settings: Settings,
  crown: Crown,
} as const satisfies Record<string, LucideIcon>;

/** Drawings of our own on the same 24-unit grid. */
const DRAWINGS = {
  shadow: (
    <>
      <rect x="3" y="3" width="14" height="14" rx="2" />
      <path d="M21 8V18A3 3 0 0 1 18 21H8" strokeWidth="3" opacity="0.5" />
    </>
  ),
  textBackground: (
    <>
      <rect x="2" y="4" width="20" height="16" rx="3" />
      <path d="M8 9H16M12 9V16" />
    </>
  ),
} as const satisfies Record<string, ReactElement>;

/** What points to the line's start or end, or shows a place there. */
const MIRRORED: ReadonlySet<string> = new Set(["chevronLeft", "chevronRight", "inspector"]);

/**
 * Built from the keys of both tables, so an entry added to either is a valid name at once, and a
 * literal found in neither doesn't compile. A key in both would show the drawing.
 */
export type IconName = keyof typeof GLYPHS | keyof typeof DRAWINGS;

interface IconProps {
  readonly name: IconName;
  readonly size?: number;
  /** Degrees clockwise. */
  readonly rotate?: number;
}

/** A glyph in the colour of the text around it; the control that holds it carries the name. */
export function Icon({ name, size = 14, rotate = 0 }: IconProps): ReactElement {
  // Without a rotation no inline style is set at all, because an inline `transform` would override
  // one from a stylesheet, even at zero degrees. A `rotate` of 90 gives `rotate(90deg)`, a quarter
  // turn.
  const style = rotate === 0 ? undefined : { transform: `rotate(${rotate}deg)` };
  // The check separates the tables at run time but doesn't narrow the type of `name`, hence the
  // casts in both branches.
  if (name in DRAWINGS) {
    // The table holds only the inner shapes, so the frame and the stroke are given here. The view
    // box scales 24 units to `size`: at the default 14, a stroke of 2 units is about 1.2 pixels
    // wide.
    return (
      <svg
        aria-hidden
        width={size}
        height={size}
        viewBox="0 0 24 24"
        fill="none"
        stroke="currentColor"
        strokeWidth="2"
        strokeLinecap="round"
        strokeLinejoin="round"
        style={style}
      >
        {DRAWINGS[name as keyof typeof DRAWINGS]}
      </svg>
    );
  }
  // Only keys of `GLYPHS` are left here. The variable needs its capital letter, since JSX takes a
  // lower-case tag for an HTML element.
  const Glyph = GLYPHS[name as keyof typeof GLYPHS];
  // The glyph brings its own frame. Its stroke is in grid units too: 1.75 at size 14 is about 1
  // pixel.
  return (
    <Glyph
      aria-hidden
      size={size}
      strokeWidth={1.75}
      style={style}
      className={MIRRORED.has(name) ? "logical-back" : undefined}
    />
  );
}
