import { useViewState } from '@core/views/use-view-state';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { formatQuantity } from '@lib/numbers/format-quantity';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { type Measurement, MeasurementForm, type MeasurementSource } from './measurement-form';

const WIDTH_UNITS = [
  { value: 'feet', label: 'ft' },
  { value: 'inches', label: 'in' },
] as const;

interface Props extends MeasurementSource {
  onApply: (measurement: Measurement) => void;
  onClose: () => void;
}

export const MeasurementDialog = observer(function MeasurementDialog({ onApply, onClose, ...source }: Props) {
  const model = useViewState(MeasurementForm, source);
  const form = useForm({ model, submit: () => onApply(model.measurement), afterSubmit: onClose });

  return (
    <FormDialog
      form={form}
      title="Production Measurement"
      description="The segment’s quantity and rate follow from the mat that is laid."
      size="lg"
      submitLabel="Apply"
      onClose={onClose}
    >
      <FormGrid columns={3}>
        <div className="flex items-start gap-2">
          <NumberInput {...form.field('width')} className="min-w-0 grow" takesFocus />
          <SegmentedInput
            {...form.field('widthDisplayUnitOfMeasure', { label: 'Unit' })}
            className="shrink-0"
            options={WIDTH_UNITS}
          />
        </div>
        <NumberInput {...form.field('depthInches', { label: 'Depth' })} suffix="in" />
        <NumberInput {...form.field('lengthFeet', { label: 'Length of a pass' })} suffix="ft" />

        <NumberInput {...form.field('passCount', { label: 'Passes' })} />
        <NumberInput
          {...form.field('resetBetweenPassesMinutes', { label: 'Reset between passes' })}
          suffix="min"
        />
        <NumberInput {...form.field('densityLbsPerCubicFoot', { label: 'Density' })} suffix="lb/ft³" />

        <NumberInput {...form.field('speedFeetPerMinute', { label: 'Speed' })} suffix="ft/min" />
        <NumberInput
          {...form.field('speedFeetPerMinutePossible', { label: 'Possible speed' })}
          suffix="ft/min"
          hint="Sets the unproductive time."
        />
        <TextInput {...form.field('note', { blankAsNull: true })} />
      </FormGrid>

      <Results measurement={model.measurement} />
    </FormDialog>
  );
});

function Results({ measurement }: { measurement: Measurement }) {
  const { massTons, volumeCubicYards, durationMinutes, rateTonsPerHour, rateCubicYardsPerHour } = measurement;

  return (
    <Card shouldAnimate={false}>
      <CardCells>
        <CardCell label="Quantity" hint={volumeCubicYards && `${formatQuantity(volumeCubicYards)} yd³`}>
          {massTons && `${formatQuantity(massTons)} tons`}
        </CardCell>
        <CardCell
          label="Rate"
          hint={rateCubicYardsPerHour && `${formatQuantity(rateCubicYardsPerHour)} yd³/hr`}
        >
          {rateTonsPerHour && `${formatQuantity(rateTonsPerHour)} tons/hr`}
        </CardCell>
        <CardCell label="Duration">
          {durationMinutes && formatHoursMinutes(Math.round(durationMinutes))}
        </CardCell>
      </CardCells>
    </Card>
  );
}
