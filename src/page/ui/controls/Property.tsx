/** A property with its control: a pill in the properties bar, a row in an inspector section. */
import { type ComponentProps, type ReactElement, type ReactNode, useContext } from "react";
import { BareSections } from "./contexts.ts";
import { Group, Row, Section } from "./layout.tsx";
import { Slider, SliderRow } from "./Slider.tsx";
import { Switch } from "./Switch.tsx";

interface PropertyProps {
  readonly label: string;
  readonly children: ReactNode;
}

export function Property({ label, children }: PropertyProps): ReactElement {
  return useContext(BareSections) ? (
    <Row label={label} labelWidth={60}>
      {children}
    </Row>
  ) : (
    <Section>
      <Group label={label}>{children}</Group>
    </Section>
  );
}

interface SliderPropertyProps extends ComponentProps<typeof SliderRow> {
  readonly format: (value: number) => string;
  /** The slider's name in the bar, where no title says what it belongs to. */
  readonly fullName?: string;
  /** The width in the bar, in pixels. */
  readonly readoutWidth?: number;
  /** Takes the value back. */
  readonly reset?: ReactNode;
}

export function SliderProperty(props: SliderPropertyProps): ReactElement {
  const { fullName, readoutWidth, reset, ...range } = props;
  const { label, format, ...slider } = range;
  return useContext(BareSections) ? (
    <>
      <SliderRow {...range} />
      {reset && (
        <Row trailing label="">
          {reset}
        </Row>
      )}
    </>
  ) : (
    <Section>
      <Group label={label}>
        <Slider
          {...slider}
          label={fullName ?? label}
          readout={format(range.value)}
          readoutWidth={readoutWidth}
        />
      </Group>
      {reset}
    </Section>
  );
}

export function SwitchProperty(props: ComponentProps<typeof Switch>): ReactElement {
  return useContext(BareSections) ? (
    <Switch spread {...props} />
  ) : (
    <Section>
      <Switch {...props} />
    </Section>
  );
}
