import { ShiftBuilderFields } from '@features/shifts/editing/shift-builder-fields';
import { timeZoneAbbreviation } from '@lib/dates/format-in-zone';
import { DateInput } from '@ui/dates/date-input';
import { TimeOfDayInput } from '@ui/dates/time-of-day-input';
import { FormSection } from '@ui/forms/form-section';
import { Switch } from '@ui/inputs/switch';
import { observer } from 'mobx-react-lite';
import type { PlanFieldsProps } from './job-production-plan-form';
import { MaterialLines } from './material-lines';

/** Asked of a new plan only: changing these later moves shifts or deletes details, which takes the full form. */
export const NewPlanFields = observer(function NewPlanFields({ form }: PlanFieldsProps) {
  const { model } = form;
  const zone = model.startAtComputed && timeZoneAbbreviation(model.timeZoneId, model.startAtComputed);

  return (
    <>
      <FormSection title="When" description={zone && `Times are in ${zone}.`}>
        <div className="flex flex-wrap items-start gap-4">
          {!model.isTemplate && (
            <DateInput {...form.field('startOn', { label: 'Start date' })} className="grow basis-48" />
          )}
          <TimeOfDayInput {...form.field('startTime')} isClearable />
          <TimeOfDayInput {...form.field('endTime')} isClearable />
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
      </FormSection>
    </>
  );
});
