import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useViewState } from '@core/views/use-view-state';
import { Store } from '@data/store/store';
import type { HostForm } from '@features/billing/shift-scopes/criterion-props';
import { ServiceTypeUnitOfMeasurePicker } from '@features/record-controls/pickers/classification-pickers';
import type { RateAgreement } from '@records/rates/rate-agreement';
import type { ServiceTypeUnitOfMeasure } from '@records/units/service-type-unit-of-measure';
import { Btn } from '@ui/buttons/btn';
import { followUp } from '@ui/forms/follow-up';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { Switch } from '@ui/inputs/switch';
import { TextLink } from '@ui/navigation/text-link';
import { loadingProps } from '@ui/selects/loading-props';
import { RecordSelect } from '@ui/selects/record-select';
import { observer } from 'mobx-react-lite';
import { AdjustmentFields } from '../adjustments/adjustment-fields';
import { NarrowingFields } from '../rates/narrowing';
import { ImportanceField, PriceFields } from '../rates/rate-fields';
import { START_OPTIONS } from './builder-options';
import { type BuiltRate, RateBuilder } from './rate-builder';

interface Props {
  agreement: RateAgreement;
  onClose: () => void;
}

export const RateBuilderDialog = observer(function RateBuilderDialog({ agreement, onClose }: Props) {
  const builder = useViewState(RateBuilder, { agreement });
  const form = useForm({
    model: builder,
    *afterSubmit(): Flow {
      // Reloads the agreement's permissions, because an agreement with rates cannot be deleted.
      yield* followUp(agreement, () => agreement.reload());
      onClose();
    },
  });

  return (
    <FormDialog form={form} submitLabel="Save" title="Add Rates" size="lg" onClose={onClose}>
      <SegmentedInput<string>
        {...form.field('option', { label: 'Transportation is priced' })}
        value={builder.option?.unit}
        options={START_OPTIONS.map(({ unit, label }) => ({ value: unit, label }))}
        isDisabled={form.isSubmitting || builder.isPartlySaved}
        onChange={builder.startTask.start}
      />

      {builder.rates.map((built) => (
        <RateSection key={built.rate.clientId} form={form} builder={builder} built={built} />
      ))}

      {builder.option ? (
        <FormSection title="Further Rates" description="Price other units of the same work.">
          <div className="flex flex-wrap gap-2 empty:hidden">
            {builder.offeredUnits.map((unit) => (
              <Btn
                key={unit.id}
                size="sm"
                icon="plus"
                isDisabled={form.isSubmitting}
                onClick={() => builder.addTask.start(unit)}
              >
                {unit.unitOfMeasureName}
              </Btn>
            ))}
          </div>
          <RecordSelect<ServiceTypeUnitOfMeasure>
            label="Another unit"
            {...loadingProps(builder.units)}
            isDisabled={form.isSubmitting}
            records={builder.otherUnits}
            labelOf="label"
            value={null}
            onChange={builder.addTask.start}
          />
        </FormSection>
      ) : (
        <p className="text-ink-muted">
          For any other unit, <TextLink to="~rate-agreements.show.rates.new">add a single rate</TextLink>.
        </p>
      )}
    </FormDialog>
  );
});

interface SectionProps {
  form: HostForm;
  builder: RateBuilder;
  built: BuiltRate;
}

const RateSection = observer(function RateSection({ form, builder, built }: SectionProps) {
  const store = useService(Store);
  const { rate, isMain } = built;
  const title = rate.serviceTypeUnitOfMeasure?.label ?? 'Rate';
  const button = { size: 'sm', isDisabled: form.isSubmitting } as const;

  return (
    <fieldset className="min-w-0" aria-label={title}>
      <FormSection title={title} columns={2}>
        {!rate.serviceTypeUnitOfMeasureId && (
          <ServiceTypeUnitOfMeasurePicker
            {...form.fieldOf(rate, 'serviceTypeUnitOfMeasureId', { label: 'Unit' })}
            className="col-span-full"
          />
        )}
        <PriceFields form={form} rate={rate} />
        {!isMain && (
          <Switch
            {...form.fieldOf(built, 'isCopyingShiftScope', {
              label: 'Applies to the same shifts as the main rate',
            })}
            className="col-span-full"
          />
        )}
        {!built.isCopyingShiftScope && (
          <>
            <div className="col-span-full">
              <ImportanceField form={form} rate={rate} />
            </div>
            <NarrowingFields form={form} of={rate} hasTrailerField={builder.option?.hasTrailerField} />
          </>
        )}

        {rate.adjustments.map((adjustment) => (
          <div key={adjustment.clientId} className="col-span-full grid grid-cols-1 gap-3 border-t pt-4">
            <AdjustmentFields form={form} adjustment={adjustment} />
            {adjustment.isNew && (
              <Btn
                {...button}
                variant="ghost"
                icon="times"
                className="justify-self-start"
                onClick={() => adjustment.rollback()}
              >
                Remove Adjustment
              </Btn>
            )}
          </div>
        ))}

        <div className="col-span-full flex flex-wrap justify-between gap-2">
          <Btn {...button} icon="trend-up" onClick={() => store.create('rate-adjustment', { rate })}>
            Add Adjustment
          </Btn>
          {!isMain && rate.isNew && (
            <Btn {...button} variant="ghost" icon="trash-alt" onClick={() => builder.remove(built)}>
              Remove Rate
            </Btn>
          )}
        </div>
      </FormSection>
    </fieldset>
  );
});
