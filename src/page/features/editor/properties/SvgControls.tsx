/** The colour that artwork is drawn in, and other artwork in its place. */
import type { ReactElement } from "react";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import { Row, Section, Separator, TextButton } from "#page/ui/controls/layout.tsx";
import { Switch } from "#page/ui/controls/Switch.tsx";
import { useEditor } from "../EditorContext.ts";
import { SvgDialog } from "../svg/SvgDialog.tsx";
import { ColorWell } from "./ColorWell.tsx";
import type { ShapeUpdate } from "./ShapeUpdate.ts";

/**
 * The shape supplies the values on show, while `update` takes a function from shape to shape. An
 * edit is therefore worked out from the shape handed to that function, not from the copy captured
 * at render.
 */
interface SvgProps {
  readonly shape: CanvasShapeModel;
  readonly update: ShapeUpdate;
}

/** The artwork's colour as the bar shows it. Several have no more than the switch. */
export function SvgSection(props: SvgProps & { readonly isAlone: boolean }): ReactElement {
  // Colour and replacement depend on `isAlone` because both work from this one shape: its
  // `colorData` fills the well, and its `id` is what gets replaced.
  const { shape, isAlone } = props;
  return (
    <Section>
      <CustomColorSwitch {...props} title={t("Use custom color for SVG")} />
      {isAlone && (
        <>
          {shape.svgUseColor && <CustomColor {...props} />}
          <Separator />
          <ReplaceSvgButton shape={shape} />
        </>
      )}
    </Section>
  );
}

/** The artwork's colour as the inspector shows it. */
export function SvgRows(props: SvgProps): ReactElement {
  // Unlike the bar's version, there is no check for a lone shape here, so the replace button is
  // always present. The caller must pass a shape of the selected row.
  const { shape } = props;
  return (
    <>
      <CustomColorSwitch spread {...props} title={t("Use custom color for SVG")} />
      {shape.svgUseColor && (
        <Row label={t("Color")} labelWidth={60}>
          <CustomColor {...props} />
        </Row>
      )}
      <ReplaceSvgButton shape={shape} />
    </>
  );
}

/** The inspector's switch for several. */
export function MultiSvgRow({ shape, update }: SvgProps): ReactElement {
  return <CustomColorSwitch spread shape={shape} update={update} />;
}

interface CustomColorSwitchProps extends SvgProps {
  readonly title?: string;
  readonly spread?: boolean;
}

/**
 * A missing `svgUseColor` counts as off, because the test is for exactly `true`. The switch writes
 * an explicit true or false and spreads the rest, so `colorData` survives being switched off and
 * is there again when switched back on.
 */
function CustomColorSwitch(props: CustomColorSwitchProps): ReactElement {
  return (
    <Switch
      label={t("Custom color")}
      title={props.title}
      checked={props.shape.svgUseColor === true}
      spread={props.spread}
      onChange={(svgUseColor) => props.update((edited) => ({ ...edited, svgUseColor }))}
    />
  );
}

/**
 * The `true` after the edit marks it as one step of a continuous change, as a drag in the colour
 * panel produces many of them.
 */
function CustomColor({ shape, update }: SvgProps): ReactElement {
  return (
    <ColorWell
      label={t("SVG custom color")}
      color={shape.colorData}
      onChange={(colorData) => update((edited) => ({ ...edited, colorData }), true)}
    />
  );
}

/** The shape is one of the selected row. */
function ReplaceSvgButton({ shape }: Pick<SvgProps, "shape">): ReactElement {
  const { store, openDialog } = useEditor();
  const replace = () =>
    openDialog(SvgDialog, {
      replacing: shape,
      onConfirm: (markup, naturalSize, color) => {
        // This runs when the dialog confirms, perhaps long after the click, so the state is read
        // afresh here. With no row selected by then, there is nowhere to put the artwork and the
        // call ends without a change.
        const { selection, replaceSvg } = store.getState();
        if (selection.rowId === undefined) return;
        replaceSvg(selection.rowId, shape.id, markup, naturalSize, color);
      },
    });
  return (
    <TextButton icon="svg" onClick={replace}>
      {t("Replace SVG")}
    </TextButton>
  );
}
