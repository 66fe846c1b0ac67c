import { latest } from '@lib/dates/compare-dates';
import { yesNo } from '@lib/labels/value-labels';
import { roundTo } from '@lib/numbers/arithmetic';
import { isPresent, type Maybe } from '@lib/values/presence';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { TimeInput } from '@ui/dates/time-input';
import type { FormController } from '@ui/forms/form-controller';
import { FormGrid, FormSection } from '@ui/forms/form-section';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { YesNoInput } from '@ui/inputs/yes-no-input';
import { idOptions, type Option } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { JobScheduleShiftForm } from './job-schedule-shift-form';
import type { ShiftFormPlan } from './records/shift-form';
import { ShiftBuilderFields } from './shift-builder-fields';
import { startSiteOptions } from './start-site-key';

interface Props {
  form: Pick<FormController<JobScheduleShiftForm>, 'model' | 'field' | 'fieldOf'>;
}

function warningOfStart({ isShiftStartAtValid, hasStartPassed }: JobScheduleShiftForm): string | null {
  if (!isShiftStartAtValid) return 'This is far from the start of the plan. Check the day and time.';

  return hasStartPassed ? 'This start has passed.' : null;
}

export const ShiftStartFields = observer(function ShiftStartFields({ form }: Props) {
  const formatInPlace = useFormatInPlace();
  const { model } = form;
  const { plan, shift, projectLaborClassifications } = model.props;
  const { shiftBuilder, timeZoneId, startAts } = model;

  const StartInput = plan.isTemplateOnly ? TimeInput : DateTimeInput;
  const lastStart = startAts.length > 1 ? startAts.at(-1) : undefined;
  // A typed time falls on the day nearest to `near`. A plan without a start begins at midnight, so an afternoon would fall on
  // the day before. The last truck of a night may come long after the plan's start.
  const startOfPlan = plan.startTime ? plan.startAtComputed : plan.jobSiteStartAt;
  const near = model.isNew ? startOfPlan : latest([startOfPlan, shift?.startAt]);

  return (
    <>
      {model.isNew && <ShiftBuilderFields form={form} builder={shiftBuilder} takesFocus />}

      <FormGrid>
        <StartInput
          {...form.field('startAt', { label: model.isNew ? 'First start' : 'Start' })}
          near={near}
          className="col-span-full"
          timeZoneId={timeZoneId}
          hint={
            model.isNew &&
            lastStart &&
            `The last truck starts at ${formatInPlace(lastStart, 'LT', timeZoneId)}.`
          }
          warning={warningOfStart(model)}
        />
        <Select
          {...form.field('startSite')}
          options={startSiteOptions([...plan.startSiteOptions, shift?.startSite])}
          selectedLabel={plan.startSite?.name}
        />

        <Select
          {...form.field('trailerClassificationId')}
          options={trailerOptions(plan)}
          selectedLabel={shift?.trailerClassification?.name}
          blankLabel="Any on the plan"
          isClearable
          warning={
            model.workingShift && model.trailerClassificationId !== shift?.trailerClassificationId
              ? 'A trucker has accepted the shift with the former trailer, and must be told.'
              : null
          }
        />
        {projectLaborClassifications.length > 0 && (
          <Select
            {...form.field('projectLaborClassificationId', { label: 'Labor classification' })}
            options={idOptions(projectLaborClassifications, (each) => each.laborClassification?.name)}
            isClearable
          />
        )}

        <TextArea {...form.field('dispatchInstructions')} rows={2} className="col-span-full" />

        <Checkbox
          {...form.field('isFlexible', { label: 'Flexible start' })}
          onChange={model.setFlexible}
          className="col-span-full"
        />
        {model.isFlexibleRange && (
          <>
            <StartInput
              {...form.field('startAtMin', { label: 'Earliest start' })}
              near={model.startAt ?? near}
              timeZoneId={timeZoneId}
              isClearable
            />
            <StartInput
              {...form.field('startAtMax', { label: 'Latest start' })}
              near={model.startAt ?? near}
              timeZoneId={timeZoneId}
              isClearable
            />
          </>
        )}
      </FormGrid>
    </>
  );
});

function trailerOptions(plan: ShiftFormPlan): Option<string>[] {
  return plan.jobProductionPlanTrailerClassifications.flatMap((link) => {
    const { trailerClassification: kind, trailerClassificationEquivalents: equivalents = [] } = link;
    const others = equivalents.map(({ name }) => name).join(', ');

    return kind ? { value: kind.id, label: kind.name ?? '', description: others && `Or ${others}` } : [];
  });
}

export const ShiftExpectationFields = observer(function ShiftExpectationFields({ form }: Props) {
  const { model } = form;
  const { plan, shift } = model.props;
  const isAutomated = shift?.isTruckerIncidentCreationAutomated;

  /** The record holds tons. The user types the amount in the plan's own unit. */
  function quantityField(
    name: 'expectedMaterialTransactionTons' | 'materialTransactionTonsMax',
    label: string,
  ) {
    const field = form.field(name, { label });
    const shown = plan.convertQuantity(field.value);

    return {
      ...field,
      value: shown === null ? null : roundTo(shown, 2),
      suffix: plan.preferredDisplayUnitOfMeasure?.abbreviation ?? 'tons',
      onChange: (typed: Maybe<number>) => field.onChange(plan.convertQuantity(typed, { inverse: true })),
    };
  }

  return (
    <FormSection title="Expectations" columns={2}>
      <NumberInput
        {...form.field('expectedMaterialTransactionCount', { label: 'Expected loads' })}
        hint={plan.tonsPerCycle ? `A load is planned at ${plan.tonsPerCycle} tons.` : undefined}
      />
      <NumberInput {...quantityField('expectedMaterialTransactionTons', 'Expected quantity')} />

      {model.workingShift && (
        <>
          <NumberInput {...quantityField('materialTransactionTonsMax', 'Most on one ticket')} />
          <TextInput
            {...form.field('expectingMaterialTransactionsMessage', { label: 'Message about tickets' })}
          />
          <Checkbox
            {...form.field('isExpectingMaterialTransactions', { label: 'Expect tickets' })}
            className="col-span-full"
          />
        </>
      )}

      <Checkbox {...form.field('isPlannedProductive', { label: 'Counts as productive' })} />
      <Checkbox {...form.field('suppressAutomatedShiftFeedback', { label: 'No automated shift feedback' })} />
      <YesNoInput
        {...form.field('isTruckerIncidentCreationAutomatedExplicit', {
          label: 'Create trucker incidents automatically',
        })}
        hint={isPresent(isAutomated) && `In force now: ${yesNo(isAutomated)}`}
        className="col-span-full"
        isClearable
      />
    </FormSection>
  );
});
