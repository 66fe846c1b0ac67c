import { ShiftBuilderFields } from '@features/shifts/editing/shift-builder-fields';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { timeZoneAbbreviation } from '@lib/dates/format-in-zone';
import { DateInput } from '@ui/dates/date-input';
import { TimeOfDayInput } from '@ui/dates/time-of-day-input';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { Switch } from '@ui/inputs/switch';
import { TextArea } from '@ui/inputs/text-area';
import { observer } from 'mobx-react-lite';
import { JobFields, type JobFieldsProps } from './job-fields';
import type { PlanFormSource } from './job-production-plan-form';
import { MaterialLines } from './material-lines';
import { type SaveHooks, usePlanForm } from './use-plan-form';

interface Props extends Omit<PlanFormSource, 'plan'>, SaveHooks {
  onCancel: () => void;
}

/** A short form for a new plan, with only the necessary fields. Any screen can embed it. */
export const InlinePlanForm = observer(function InlinePlanForm({ onCancel, ...props }: Props) {
  const form = usePlanForm(props);

  return (
    <Form
      form={form}
      submitLabel={form.model.isTemplate ? 'Create Template' : 'Create Plan'}
      onCancel={onCancel}
    >
      <PlanFields form={form} />
    </Form>
  );
});

export const PlanFields = observer(function PlanFields(props: JobFieldsProps) {
  const { form } = props;
  const { model } = form;
  const zone = model.startAtComputed && timeZoneAbbreviation(model.timeZoneId, model.startAtComputed);

  return (
    <>
      <FormSection title="Job" columns={2}>
        <JobFields {...props} />
      </FormSection>

      <FormSection title="When" description={zone && `Times are in ${zone}.`}>
        <div className="flex flex-wrap items-start gap-4">
          {!model.isTemplate && (
            <DateInput
              {...form.field('startOn', { label: 'Start date' })}
              tense="upcoming"
              className="grow basis-48"
            />
          )}
          <TimeOfDayInput {...form.field('startTime')} isClearable />
          <TimeOfDayInput
            {...form.field('endTime')}
            workStart={model.startTime}
            firstBlankHour={12}
            // The hint takes up a line even while it is empty. Otherwise, the fields below would move while the user clicks.
            hint={
              model.goalHours ? `${formatHoursMinutes(Math.round(model.goalHours * 60))} in all` : '\u00A0'
            }
            isClearable
          />
        </div>
      </FormSection>

      <FormSection title="Materials">
        <Switch {...form.field('requiresMaterials')} />
        {model.requiresMaterials && <MaterialLines form={form} />}
      </FormSection>

      <FormSection title="Trucking">
        <Switch {...form.field('requiresTrucking')} />
        {model.canHaveShifts && <ShiftBuilderFields form={form} builder={model.shiftBuilder} />}
      </FormSection>

      <FormSection title="Crew" columns={2}>
        <Switch {...form.field('isManagingCrewRequirements', { label: 'Manage the crew and equipment' })} />
        <Switch {...form.field('isExpectingSafetyMeeting', { label: 'Expect a safety meeting' })} />
        <TextArea {...form.field('notes')} rows={2} className="col-span-full" />
      </FormSection>
    </>
  );
});
