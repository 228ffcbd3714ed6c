/** The pose, the finish and the lights of a device that is drawn from a 3D model. */
import type { ReactElement } from "react";
import { CanvasShapeModelDevice } from "#domain/deviceFrames/CanvasShapeModelDevice.ts";
import type { CanvasShapeModel } from "#domain/document/shapes/CanvasShapeModel.ts";
import { DeviceBodyMaterial } from "#domain/document/shapes/DeviceBodyMaterial.ts";
import type { DeviceBodyFinish } from "#domain/document/shapes/DeviceBodyMaterial.ts";
import { DeviceLighting } from "#domain/document/shapes/DeviceLighting.ts";
import { t } from "#page/lib/interfaceLanguage.ts";
import {
  Divider,
  Row,
  Section,
  SectionTitle,
  Stack,
  TextButton,
} from "#page/ui/controls/layout.tsx";
import { Segmented, type SegmentedOption } from "#page/ui/controls/Segmented.tsx";
import { SliderRow } from "#page/ui/controls/Slider.tsx";
import { PopoverHeader } from "#page/ui/menus/PopoverHeader.tsx";
import { PopoverButton } from "#page/ui/menus/TriggerButton.tsx";
import type { ShapeUpdate } from "./ShapeUpdate.ts";

const ANGLE_RANGE = { min: -90, max: 90 };

const finishOptions = (): readonly SegmentedOption<DeviceBodyFinish>[] => [
  { value: "matte", label: t("Matte") },
  { value: "glossy", label: t("Glossy") },
];

interface Device3DProps {
  readonly shape: CanvasShapeModel;
  readonly update: ShapeUpdate;
}

/** The button of the bar. */
export function Device3DSection({ shape, update }: Device3DProps): ReactElement {
  return (
    <Section>
      <PopoverButton
        icon="cube"
        label={t("3D")}
        title={t("Rotation, material, and lighting")}
        popoverTitle={t("3D Device")}
        width={260}
        dot={CanvasShapeModelDevice.hasDevice3DAppearanceOverride(shape) ? t("Custom") : undefined}
        content={<Device3DPopover shape={shape} update={update} />}
      />
    </Section>
  );
}

function Device3DPopover({ shape, update }: Device3DProps): ReactElement {
  return (
    <Stack>
      <PopoverHeader
        title={t("3D Device")}
        badge={t("Beta")}
        badgeTitle={t("3D device rendering is an experimental feature")}
        resetLabel={t("Reset all")}
        resetTitle={t("Reset rotation, material, and lighting to defaults")}
        resetDisabled={!CanvasShapeModelDevice.hasDevice3DAppearanceOverride(shape)}
        onReset={() => update(CanvasShapeModelDevice.without3DAppearance)}
      />
      <Divider />
      <Device3DFields shape={shape} update={update} />
    </Stack>
  );
}

/** The inspector's rows. */
export function Device3DRows({ shape, update }: Device3DProps): ReactElement {
  return (
    <>
      <Device3DFields shape={shape} update={update} />
      {CanvasShapeModelDevice.hasDevice3DAppearanceOverride(shape) && (
        <TextButton icon="reset" onClick={() => update(CanvasShapeModelDevice.without3DAppearance)}>
          {t("Reset all")}
        </TextButton>
      )}
    </>
  );
}

function Device3DFields({ shape, update }: Device3DProps): ReactElement {
  const lighting = shape.deviceLighting ?? {};
  const light = (change: DeviceLighting) =>
    update((device) => {
      const changed = { ...device.deviceLighting, ...change };
      return {
        ...device,
        deviceLighting: DeviceLighting.isEmpty(changed) ? undefined : changed,
      };
    }, true);
  return (
    <>
      <SectionTitle>{t("Rotation")}</SectionTitle>
      <SliderRow
        dir="ltr"
        label={t("Pitch")}
        value={CanvasShapeModelDevice.resolvedDevicePitch(shape)}
        {...ANGLE_RANGE}
        format={degrees}
        onChange={(devicePitch) => update((device) => ({ ...device, devicePitch }), true)}
      />
      <SliderRow
        dir="ltr"
        label={t("Yaw")}
        value={CanvasShapeModelDevice.resolvedDeviceYaw(shape)}
        {...ANGLE_RANGE}
        format={degrees}
        onChange={(deviceYaw) => update((device) => ({ ...device, deviceYaw }), true)}
      />
      <Divider />
      <SectionTitle>{t("Material")}</SectionTitle>
      <Row label={t("Finish")} labelWidth={60}>
        <Segmented
          label={t("Finish")}
          value={DeviceBodyMaterial.resolvedFinish(shape.deviceBodyMaterial ?? {})}
          options={finishOptions()}
          onChange={(finish) =>
            update((device) => ({
              ...device,
              deviceBodyMaterial: { ...device.deviceBodyMaterial, finish },
            }))
          }
        />
      </Row>
      <Divider />
      <SectionTitle>{t("Lighting")}</SectionTitle>
      <SliderRow
        label={t("Ambient")}
        value={DeviceLighting.resolvedAmbientIntensity(lighting)}
        {...DeviceLighting.AMBIENT_INTENSITY_RANGE}
        onChange={(ambientIntensity) => light({ ambientIntensity })}
      />
      <SliderRow
        label={t("Key")}
        value={DeviceLighting.resolvedKeyIntensity(lighting)}
        {...DeviceLighting.KEY_INTENSITY_RANGE}
        onChange={(keyIntensity) => light({ keyIntensity })}
      />
      <SliderRow
        label={t("Rim")}
        value={DeviceLighting.resolvedRimIntensity(lighting)}
        {...DeviceLighting.RIM_INTENSITY_RANGE}
        onChange={(rimIntensity) => light({ rimIntensity })}
      />
    </>
  );
}

function degrees(value: number): string {
  return `${Math.round(value)}°`;
}
