/**
 * The properties of shapes and the controls that edit them. From this table the bar below the
 * canvas, the inspector and the context menu take what they show for the selected shapes.
 */
import type { ReactElement } from "react";
import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import type { LocaleState } from "#domain/document/LocaleState.ts";
import { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import type { ShapeType } from "#domain/document/shapes/shapeTypes.ts";
import type { ShapeInspectorSectionId } from "#page/settings/inspectorPrefs.ts";
import { ArrangeSections } from "../canvas/shapeMenu/ArrangeSections.tsx";
import { StarMenuSection, SvgMenuSection } from "../canvas/shapeMenu/artworkSections.tsx";
import { DeviceMenuSections, ImageMenuSection } from "../canvas/shapeMenu/pictureSections.tsx";
import type { ShapeMenuSectionProps } from "../canvas/shapeMenu/ShapeMenuTarget.ts";
import { TextMenuSections } from "../canvas/shapeMenu/TextSections.tsx";
import { FillRows } from "../fills/FillFields.tsx";
import { FillSection } from "../fills/FillSection.tsx";
import {
  TextLocalizationButton,
  TextLocalizationSection,
} from "../translations/TextLocalizationButton.tsx";
import { Device3DRows, Device3DSection } from "./Device3DControls.tsx";
import { DeviceSection, MultiDeviceSection } from "./DeviceControls.tsx";
import { GeometryRows, GeometrySection, MultiRotation, Rotation } from "./GeometryControls.tsx";
import { ImageCropSection, ImageSection } from "./ImageControls.tsx";
import { MultiTextSections } from "./MultiTextSections.tsx";
import { ShadowRows, ShadowSection } from "./ShadowControls.tsx";
import {
  ClipToFrame,
  CornerRadius,
  MultiOpacity,
  Opacity,
  OutlineRows,
  OutlineSection,
  StarPoints,
} from "./StyleControls.tsx";
import { MultiSvgRow, SvgRows, SvgSection } from "./SvgControls.tsx";
import { TextBackgroundFields, TextBackgroundSection } from "./TextBackgroundControls.tsx";
import { TextFields, TextSection } from "./TextControls.tsx";
import type { SelectedShapes } from "./useSelectedShapes.ts";

/** The type of several shapes; undefined when they differ. */
interface Typed {
  readonly type: ShapeType | undefined;
}

interface SectionEntry {
  /** Whether a shape that is selected alone has it. */
  readonly one?: (shape: CanvasShapeModel, localeState: LocaleState) => boolean;
  /** Whether several selected shapes have it together. */
  readonly several?: (shapes: Typed) => boolean;
  readonly bar: (selected: SelectedShapes) => ReactElement;
  /** Where it is absent, the inspector shows the bar's. */
  readonly inspector?: (selected: SelectedShapes) => ReactElement;
  /** The section of the inspector that it stands in. */
  readonly under: ShapeInspectorSectionId;
  /** Its sections of the context menu. */
  readonly menu?: (props: ShapeMenuSectionProps) => ReactElement;
}

const every = () => true;
const is = (wanted: ShapeType) => (shapes: Typed) => shapes.type === wanted;
const ofTypes = (has: (type: ShapeType) => boolean) => (shapes: Typed) =>
  shapes.type !== undefined && has(shapes.type);

/** The bar has this order, which the inspector keeps within each of its sections. */
const SECTIONS = {
  geometry: { one: every, bar: GeometrySection, inspector: GeometryRows, under: "shapeGeometry" },
  device: { one: is("device"), bar: DeviceSection, under: "shapeDevice", menu: DeviceMenuSections },
  multiDevice: { several: is("device"), bar: MultiDeviceSection, under: "shapeDevice" },
  device3D: {
    one: CanvasShapeModelDevice.supportsDeviceModelRotation,
    bar: Device3DSection,
    inspector: Device3DRows,
    under: "shape3D",
  },
  multiText: {
    several: is("text"),
    bar: MultiTextSections,
    under: "shapeText",
    menu: TextMenuSections,
  },
  shadow: {
    one: every,
    several: every,
    bar: ShadowSection,
    inspector: ShadowRows,
    under: "shapeShadow",
  },
  fill: {
    one: ofTypes(CanvasShapeModel.typeSupportsFill),
    bar: FillSection,
    inspector: FillRows,
    under: "shapeFill",
  },
  opacity: { one: every, bar: Opacity, under: "shapeAppearance" },
  multiOpacity: { several: every, bar: MultiOpacity, under: "shapeAppearance" },
  rotation: { one: every, bar: Rotation, under: "shapeGeometry" },
  multiRotation: { several: every, bar: MultiRotation, under: "shapeAppearance" },
  cornerRadius: {
    one: CanvasShapeModel.supportsCornerRadius,
    several: ofTypes(CanvasShapeModel.typeSupportsCornerRadius),
    bar: CornerRadius,
    under: "shapeAppearance",
  },
  svg: {
    one: is("svg"),
    bar: SvgSection,
    inspector: SvgRows,
    under: "shapeMedia",
    menu: SvgMenuSection,
  },
  multiSvg: {
    several: is("svg"),
    bar: SvgSection,
    inspector: MultiSvgRow,
    under: "shapeAppearance",
    menu: SvgMenuSection,
  },
  outline: {
    one: CanvasShapeModel.supportsOutlineEditing,
    several: ofTypes(CanvasShapeModel.typeSupportsOutline),
    bar: OutlineSection,
    inspector: OutlineRows,
    under: "shapeOutline",
  },
  starPoints: {
    one: is("star"),
    several: is("star"),
    bar: StarPoints,
    under: "shapeAppearance",
    menu: StarMenuSection,
  },
  image: { one: is("image"), bar: ImageSection, under: "shapeMedia", menu: ImageMenuSection },
  crop: {
    one: (shape) => CanvasShapeModel.croppablePicture(shape) !== undefined,
    bar: ImageCropSection,
    under: "shapeMedia",
  },
  text: {
    one: is("text"),
    bar: TextSection,
    inspector: TextFields,
    under: "shapeText",
    menu: TextMenuSections,
  },
  textBackground: {
    one: is("text"),
    bar: TextBackgroundSection,
    inspector: TextBackgroundFields,
    under: "shapeTextBackground",
  },
  translations: {
    one: ({ type }, { locales }) => type === "text" && locales.length > 1,
    bar: TextLocalizationSection,
    inspector: TextLocalizationButton,
    under: "shapeLocalization",
  },
  clipToFrame: {
    one: every,
    several: every,
    bar: ClipToFrame,
    under: "shapeAppearance",
    menu: ArrangeSections,
  },
} satisfies Readonly<Record<string, SectionEntry>>;

export interface ShapeSection extends SectionEntry {
  readonly name: keyof typeof SECTIONS;
}

const ALL = Object.entries<SectionEntry>(SECTIONS).map(
  ([name, section]) => ({ ...section, name }) as ShapeSection,
);

type Shown = Pick<SelectedShapes, "shape" | "type" | "isAlone" | "localeState">;

/** What these shapes have, in the order of the table. */
export function shapeSections(shapes: Shown): readonly ShapeSection[] {
  const { shape, isAlone, localeState } = shapes;
  return ALL.filter(({ one, several }) =>
    isAlone ? one?.(shape, localeState) : several?.(shapes),
  );
}

/** Whether shapes of different types have it together. */
export function isShared({ several }: ShapeSection): boolean {
  return several?.({ type: undefined }) === true;
}
