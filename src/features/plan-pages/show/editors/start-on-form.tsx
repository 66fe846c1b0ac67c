import { refusal } from '@core/errors/server-error';
import { assign } from '@core/reactive/assign';
import { useService } from '@core/services/use-service';
import { saveValues } from '@data/persistence/save-values';
import type { PlanProps } from '@features/plans/frame/plan';
import { isValidIsoDate } from '@lib/dates/day';
import { formatDay, timeZoneAbbreviation } from '@lib/dates/format-in-zone';
import { isValidTime } from '@lib/dates/time-of-day';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { chosenJobSiteDay, impliedJobSiteDay, movedTo } from '@records/plans/plan-start';
import { zoneOf } from '@records/zones/zone-of';
import { DateInput } from '@ui/dates/date-input';
import { TimeOfDayInput } from '@ui/dates/time-of-day-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';

const INVALID = 'Input values are not valid. Please ensure correct date and time formats.';

/** Changes the day of a draft without shifts or crew. Other plans need a schedule change, which takes these along. */
export const StartOnForm = observer(function StartOnForm({
  plan,
  onClose,
}: PlanProps & { onClose: () => void }) {
  const clock = useService(Clock);
  const { startOn, startTime, explicitJobSiteStartOn, explicitJobSiteStartTime } = plan;

  const form = useForm({
    model: useFormValues(
      { startOn, startTime, explicitJobSiteStartOn, explicitJobSiteStartTime },
      { explicitJobSiteStartOn: chosenJobSiteDay(plan) },
    ),
    *submit(values) {
      const isValid =
        compact([values.startOn, values.explicitJobSiteStartOn]).every(isValidIsoDate) &&
        compact([values.startTime, values.explicitJobSiteStartTime]).every(isValidTime);

      if (!isValid) throw refusal(INVALID);

      const edits = editsOf(values, plan);
      const jobSiteDay = impliedJobSiteDay(plan, edits);
      yield* saveValues(plan, { ...edits, ...(jobSiteDay && { explicitJobSiteStartOn: jobSiteDay }) });
    },
    afterSubmit: onClose,
  });

  const jobSiteDay = impliedJobSiteDay(plan, form.model);
  const zoneName = timeZoneAbbreviation(zoneOf(plan), plan.startAt ?? clock.now());

  return (
    <FormDialog form={form} title="Set Start" onClose={onClose}>
      <FormGrid columns={2}>
        <DateInput
          {...form.field('startOn', { label: 'Start day' })}
          tense="upcoming"
          onChange={(day) => assign(form.model, movedTo(form.model, day))}
        />
        <TimeOfDayInput {...form.field('startTime')} hint={`In ${zoneName ?? ''}.`} isClearable />
        <DateInput
          {...form.field('explicitJobSiteStartOn', { label: 'Day at the job site' })}
          tense="upcoming"
          hint={jobSiteDay && `${formatDay(jobSiteDay, 'ddd, MMM D')} if left empty`}
          isClearable
        />
        <TimeOfDayInput
          {...form.field('explicitJobSiteStartTime', { label: 'Time at the job site' })}
          near={form.model.startTime}
          hint={`In ${zoneName ?? ''}.`}
          isClearable
        />
      </FormGrid>
    </FormDialog>
  );
});
